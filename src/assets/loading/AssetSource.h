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

// For files that turn out damaged.
/// Whether it lies in the storage, and among the installed files as well.
bool hidesInstalled(const std::string& source);
/// Removes it from the storage. True when an installed one now takes its place.
bool dropStored(const std::string& source);

} // namespace AssetSource

} // namespace game
