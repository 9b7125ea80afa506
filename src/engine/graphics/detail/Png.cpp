#include "engine/formats/FormatError.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/graphics/detail/ImageFormat.h"
#include "engine/graphics/detail/Pixels.h"

#include <algorithm>
#include <bit>
#include <png.h>

namespace eng {

static_assert(std::endian::native == std::endian::little, "an Argb is handed to libraries as the bytes B, G, R, A");

namespace {

constexpr std::string_view SIGNATURE = "\x89PNG\r\n\x1A\n";

/// libpng's record of one file.
struct PngImage : png_image {
    PngImage() : png_image{.version = PNG_IMAGE_VERSION} {}
    PngImage(const PngImage&) = delete;
    ~PngImage() { png_image_free(this); }

    void check(int succeeded) const {
        if (!succeeded)
            throw FormatError(std::string("PNG: ") + message);
    }
};

bool reachesEndChunk(ByteView file) {
    constexpr size_t CHUNK_FRAME = 12; // length, type and checksum
    for (size_t at = SIGNATURE.size(); at + CHUNK_FRAME <= file.size(); at += CHUNK_FRAME + png_get_uint_32(&file[at]))
        if (asText(file).substr(at + 4, 4) == "IEND")
            return true;
    return false;
}

ImageSize measure(ByteView file) {
    if (!reachesEndChunk(file))
        throw FormatError("PNG: the file is cut short");
    PngImage image;
    image.check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
    return {image.width, image.height};
}

void decode(ByteView file, std::span<Argb> pixels) {
    PngImage image;
    image.check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
    const bool hasAlpha = image.format & PNG_FORMAT_FLAG_ALPHA;
    image.format = PNG_FORMAT_BGRA;
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    image.check(png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr));
    if (hasAlpha)
        for (Argb& pixel : pixels)
            pixel = scalePixel(pixel | 0xFF000000, pixel >> 24);
}

} // namespace

const ImageFormat PNG_FORMAT{SIGNATURE, measure, decode};

Bytes encodePng(const Bitmap& bitmap) {
    if (bitmap.empty())
        throw FormatError("PNG: a picture needs at least one pixel");
    std::vector<Argb> pixels(bitmap.pixels().begin(), bitmap.pixels().end());
    std::transform(pixels.begin(), pixels.end(), pixels.begin(), unpremultiply);

    PngImage image;
    image.width = bitmap.width();
    image.height = bitmap.height();
    image.format = PNG_FORMAT_BGRA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    image.check(png_image_write_to_memory(&image, file.data(), &size, false, pixels.data(), 0, nullptr));
    file.resize(size);
    file.shrink_to_fit();
    return file;
}

} // namespace eng
