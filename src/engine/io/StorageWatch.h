#pragma once

#include "engine/base/RunState.h"

#include <functional>

namespace eng {

/// For tests, which end a run between two of its writes.
struct StorageWatch {
    /// Called before every change of a file or folder.
    std::function<void()> onChange;
};

inline StorageWatch& storageWatch() {
    return runState<StorageWatch>();
}

} // namespace eng
