#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

using Path = std::filesystem::path;

/// The bytes of a file. Throws when it cannot be read.
std::string readFile(const Path& file);
/// Makes the folders and puts the file in place in one step, so that nobody ever reads half of it. A file that already
/// holds these bytes is left alone; the result tells whether it was written.
bool writeFile(const Path& file, std::string_view bytes);
/// What lies in a folder, sorted and without hidden names; nothing when there is no such folder.
std::vector<Path> listFolder(const Path& folder);

} // namespace packer
