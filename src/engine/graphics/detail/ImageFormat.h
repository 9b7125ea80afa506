#pragma once

#include "engine/base/Bytes.h"
#include "engine/graphics/Color.h"

#include <span>
#include <string_view>

namespace eng {

struct ImageSize {
    std::uint32_t width = 0;
    std::uint32_t height = 0;
};

/// One kind of picture file. Both functions throw FormatError.
struct ImageFormat {
    std::string_view signature;
    /// Reads the size and sees, without decoding, that the file is not cut short.
    ImageSize (*measure)(ByteView file);
    /// Fills transparent `pixels` of the measured size, premultiplied.
    void (*decode)(ByteView file, std::span<Argb> pixels);
};

extern const ImageFormat PNG_FORMAT;
extern const ImageFormat JPEG_FORMAT;
extern const ImageFormat GIF_FORMAT;

} // namespace eng
