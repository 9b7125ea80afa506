#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

/// Where the asset manager looks for a pack of the version list: "art/AND_HD/Boosters.zip" is stored as
/// "art/Boosters.zip". None for a path that does not lead to a plain file of "art", "config" or "sounds".
std::optional<std::string> storagePathOf(const std::string& filePath);

/// Stores a downloaded pack there, unchanged. Reports later, once. It refuses a pack with another MD5 than `digest`, a
/// damaged archive and one beyond the `PackLimits`; the pack that was there before then stays.
void saveZip(const std::string& filePath, const std::string& digest, Bytes archive,
             std::function<void(bool stored)> onDone, Object* owner = nullptr);

} // namespace game
