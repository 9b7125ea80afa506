/*
 * Converts between straight and premultiplied colours in whole numbers.
 */
#include "engine/graphics/Color.h"

#include "engine/graphics/detail/Pixels.h"

#include <algorithm>

namespace eng {

Argb withAlpha(Color color, double alpha) {
    // The comparison also sends a NaN to 0.
    const auto level = alpha > 0 ? static_cast<Argb>(std::min(alpha, 1.0) * 255 + 0.5) : 0;
    return level << 24 | (color & WHITE);
}

Argb premultiply(Argb straight) {
    // With alpha forced to 255, the scaling brings the old alpha back along with the scaled
    // colours.
    return scalePixel(straight | 0xFF000000, straight >> 24);
}

Argb unpremultiply(Argb premultiplied) {
    const Argb alpha = premultiplied >> 24;
    if (alpha == 0 || alpha == 255)
        return alpha ? premultiplied : 0;
    const auto channel = [&](int shift) {
        // Half of alpha is added to round to the nearest; the cap handles a channel larger than
        // its alpha.
        return std::min(((premultiplied >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

} // namespace eng
