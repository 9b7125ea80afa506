#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace packer {

/// The colour is not multiplied by the alpha, as in a PNG file.
struct Pixel {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;

    bool operator==(const Pixel&) const = default;
};

/// Pixels in memory, transparent at first.
class Bitmap {
public:
    Bitmap(int width, int height);

    // As a file. Both throw on failure.
    static Bitmap fromPng(const std::string& bytes);
    std::string toPng() const;

    int width() const { return _width; }
    int height() const { return _height; }
    Pixel& at(int x, int y) { return _pixels[y * _width + x]; }
    const Pixel& at(int x, int y) const { return _pixels[y * _width + x]; }
    bool operator==(const Bitmap&) const = default;

private:
    int _width, _height;
    std::vector<Pixel> _pixels; ///< row by row
};

} // namespace packer
