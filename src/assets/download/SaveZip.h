#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace game {

/// Stores a downloaded pack, unchanged, where the asset manager looks for it: "art/AND_HD/Boosters.zip" of the version
/// list becomes "art/Boosters.zip". Reports later, once. It refuses a damaged archive, one beyond the `PackLimits`, and
/// any path that does not lead to a plain file of "art", "config" or "sounds"; the pack that was there before then
/// stays.
void saveZip(const std::string& filePath, Bytes archive, std::function<void(bool stored)> onDone,
             Object* owner = nullptr);

/// Whether `saveZip` would take a pack of that path.
bool isPackPath(const std::string& filePath);

} // namespace game
