#pragma once

#include "engine/base/Bytes.h"

#include <optional>
#include <string>

/// Whole files by their absolute paths. Any thread may use it. What it makes is the user's alone.
namespace eng::disk {

/// None for what is missing, unreadable or no plain file.
std::optional<Bytes> read(const std::string& path);

struct Replacement {
    /// Waits until the disk has the content, so that it also outlasts a power cut.
    bool durable = false;
    /// Where the old file goes; without it the old file is dropped.
    std::string backup;
};

/// Writes a hidden file beside the target, then renames it.
bool replace(const std::string& path, ByteView content, const Replacement& how);
bool append(const std::string& path, ByteView content);
/// Waits until the disk has the file, or all files below the folder.
bool reachDisk(const std::string& path);
bool makeFolders(const std::string& folder);
bool makeFoldersFor(const std::string& path);

/// A hidden place beside the path that no other running thread of any process gets.
std::string draftOf(const std::string& path);
/// Removes the drafts that killed writers have left below the folder. Nobody may be writing there.
void removeDrafts(const std::string& folder);

} // namespace eng::disk
