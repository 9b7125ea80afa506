#pragma once

#include "packer/Rect.h"

#include <optional>
#include <vector>

namespace packer {

/// Rectangles side by side on one sheet.
struct Arrangement {
    int width = 0, height = 0;
    std::vector<Rect> places; ///< in the order in which they were given
};

/// Finds places for rectangles of these sizes, never turned, on a sheet as small as it can manage. None when they do
/// not fit into a square of `longestSide`.
std::optional<Arrangement> arrange(const std::vector<Rect>& sizes, int longestSide);

} // namespace packer
