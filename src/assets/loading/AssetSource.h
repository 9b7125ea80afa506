#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"

#include <functional>
#include <string>
#include <vector>

namespace eng {
class Object;
}

namespace game {

/// What reading a source brought.
struct RawAsset {
    enum class Failure { None, Io, Security };

    Bytes bytes;
    std::string extension; ///< in lower case: that of the source, or what a server said about it
    Failure failure = Failure::None;
    std::string error;
};

/// Where the file of an asset lies: at a web address, in the storage, where the updater keeps newer packs, or else
/// among the installed files.
namespace AssetSource {

/// The files that a source stands for: itself, or all below a folder. None of them is missing or hidden.
std::vector<std::string> filesOf(const std::string& source);

/// Reads one file whole and reports later. The progress runs from 0 to 1.
void read(const std::string& source, std::function<void(RawAsset)> onDone, std::function<void(double)> onProgress,
          Object* owner);

} // namespace AssetSource

} // namespace game
