#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <vector>

namespace eng {

/// How much of each pixel a glyph or its halo covers, 0 to 255, row by row from the top.
struct GlyphMask {
    /// The top left corner, seen from the pen on the base line.
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<uint8_t> coverage;
};

/// A straight piece of a glyph's outline, in pixels from the pen.
struct GlyphEdge {
    Point from;
    Point to;
};

/// A glyph at one size.
struct GlyphShape {
    GlyphMask mask;
    std::vector<GlyphEdge> edges;
};

} // namespace eng
