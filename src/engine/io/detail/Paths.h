#pragma once

#include "engine/io/Files.h"

namespace eng {

/// The path without empty steps and ".", so "" for the root itself. None for one that is refused.
std::optional<std::string> tidyPath(std::string_view path);

// Where a path lies on the disk; none when it is refused for that use.
std::optional<std::string> placeToRead(std::string_view path, Root root);
std::optional<std::string> placeToWrite(std::string_view path, Root root);

} // namespace eng
