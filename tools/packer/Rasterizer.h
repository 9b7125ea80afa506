#pragma once

#include "packer/Bitmap.h"

namespace packer {

/// Draws an SVG so that its viewBox fills exactly this size; a height of 0 keeps the proportions. Throws on failure.
Bitmap rasterize(const std::string& svg, int width, int height);

/// Changes whenever the same SVG might give other pixels: with the libraries, and with the code that calls them.
std::string rasterizerVersion();

} // namespace packer
