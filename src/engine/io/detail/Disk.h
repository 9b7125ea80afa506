#pragma once

#include "engine/base/Bytes.h"

#include <optional>
#include <string>

/// Whole files by their absolute paths. Any thread may use it.
namespace eng::disk {

/// None for what is missing, unreadable or no plain file.
std::optional<Bytes> read(const std::string& path);

struct Replacement {
    /// Tells apart the temporary files of writers that may work side by side. As the name is always the same, a killed
    /// process leaves at most one behind, and the next write uses it up.
    const char* temporarySuffix = ".new";
    /// Waits until the disk has the content, so that it also outlasts a power cut.
    bool durable = false;
    /// Where the old file goes; without it the old file is dropped.
    std::string backup;
};

/// Writes a hidden file beside the target, then renames it.
bool replace(const std::string& path, ByteView content, const Replacement& how);
bool append(const std::string& path, ByteView content);
bool makeFoldersFor(const std::string& path);

} // namespace eng::disk
