#include "packer/Halving.h"

#include "packer/Bitmap.h"
#include "packer/Cache.h"

#include <algorithm>

namespace packer {

namespace {

/// The mean of four pixels. An odd last row or column counts as if it were there twice.
Pixel meanAt(const Bitmap& picture, int left, int top) {
    int r = 0, g = 0, b = 0, a = 0; // the colours by their alpha, or what cannot be seen would bleed in
    for (const int y : {top, std::min(top + 1, picture.height() - 1)}) {
        for (const int x : {left, std::min(left + 1, picture.width() - 1)}) {
            const Pixel& pixel = picture.at(x, y);
            r += pixel.r * pixel.a;
            g += pixel.g * pixel.a;
            b += pixel.b * pixel.a;
            a += pixel.a;
        }
    }
    const auto over = [](int sum, int count) { return std::uint8_t((sum + count / 2) / std::max(count, 1)); };
    return {over(r, a), over(g, a), over(b, a), over(a, 4)};
}

Bitmap half(const Bitmap& picture) {
    Bitmap small((picture.width() + 1) / 2, (picture.height() + 1) / 2);
    for (int y = 0; y < small.height(); ++y)
        for (int x = 0; x < small.width(); ++x)
            small.at(x, y) = meanAt(picture, 2 * x, 2 * y);
    return small;
}

} // namespace

Path halved(const Path& picture, const Cache& cache) {
    const Path small = cache.place(std::string(CODE_DIGEST) + " half of " + picture.filename().string(), ".png");
    if (!std::filesystem::exists(small))
        writeFile(small, half(Bitmap::fromPng(readFile(picture))).toPng());
    return small;
}

} // namespace packer
