#pragma once

#include <string>

namespace eng {

/// Keeps a second process from the storage: each would overwrite what the other has saved. The system lets go of it
/// however the process ends.
class StorageLock {
public:
    StorageLock() = default;
    StorageLock(const StorageLock&) = delete;
    ~StorageLock();

    /// False when another holds it. Throws where nothing could be saved.
    bool take(const std::string& folder);

private:
    int _file = -1;
};

} // namespace eng
