#pragma once

#include <cstddef>
#include <functional>

namespace packer {

/// Calls `job` with 0 to count - 1, on all cores, and returns when all have ended. After a job has thrown no further
/// one is begun, and its exception is thrown again here. What takes long tells every few seconds how far `title` has
/// come.
void onAllCores(const char* title, std::size_t count, const std::function<void(std::size_t)>& job);

} // namespace packer
