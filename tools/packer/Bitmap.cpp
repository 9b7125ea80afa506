/*
 * Converts between PNG bytes and RGBA pixels with libpng's simplified interface. Both directions
 * hand it the pixel vector as raw memory, so Pixel has to remain four bytes in the order r, g, b,
 * a.
 */
#include "packer/Bitmap.h"

#include <png.h>
#include <stdexcept>

namespace packer {

Bitmap::Bitmap(int width, int height) : _width(width), _height(height), _pixels(std::size_t(width) * height) {}

Bitmap Bitmap::fromPng(const std::string& bytes) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
        throw std::runtime_error(image.message);
    // Belongs between the two steps: the first finds the size, the second converts to this format
    // whatever the file holds.
    image.format = PNG_FORMAT_RGBA;
    Bitmap bitmap(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, bitmap._pixels.data(), 0, nullptr))
        throw std::runtime_error(image.message);
    return bitmap;
}

std::string Bitmap::toPng() const {
    png_image image{.version = PNG_IMAGE_VERSION,
                    .width = png_uint_32(_width),
                    .height = png_uint_32(_height),
                    .format = PNG_FORMAT_RGBA};
    // An upper bound. Writing sets `size` to the bytes really used, and the rest is cut off below.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, _pixels.data(), 0, nullptr))
        throw std::runtime_error(image.message);
    return bytes.substr(0, size);
}

} // namespace packer
