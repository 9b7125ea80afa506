#pragma once

#include <string>

namespace packer {

struct Picture;

/// The finished SVG of a picture, which refers to no other file: its source with all that it includes, the palette,
/// its colour, only its part, and every moving group where it is at that moment.
std::string compose(const Picture& picture, const std::string& palette);

} // namespace packer
