#pragma once

#include "engine/base/Geometry.h"
#include "engine/graphics/Color.h"

#include <functional>
#include <memory>
#include <span>

namespace eng {

/// Pixels in memory. A bitmap is a plain value that is cheap to copy: copies share the pixels until one is changed.
class Bitmap {
public:
    static constexpr int MAX_SIDE = 4096;

    Bitmap() = default;
    /// A side outside 0..MAX_SIDE is logged and gives the empty bitmap.
    Bitmap(int width, int height, Argb fill = 0);
    /// One whose pixels are only made when somebody reads them; `paint` then gets them, all transparent.
    static Bitmap deferred(int width, int height, std::function<void(std::span<Argb>)> paint);

    int width() const { return _width; }
    int height() const { return _height; }
    bool empty() const { return _width == 0 || _height == 0; }
    /// Lets go of the pixels; the bitmap is 0 × 0 afterwards.
    void free() { *this = {}; }

    // Single pixels, not premultiplied. Outside the bitmap all is transparent.
    Argb pixel(int x, int y) const;
    void setPixel(int x, int y, Argb argb);

    // All pixels, row by row from the top, premultiplied.
    std::span<const Argb> pixels() const;
    std::span<Argb> editPixels();

    // Replacing pixels.
    void copy(const Bitmap& source, const Rect& part, int x, int y);
    void fillRect(const Rect& rect, Argb argb);
    /// Makes all outside the corner ellipses transparent.
    void roundCorners(double ellipseWidth, double ellipseHeight);

    // Painting over them.
    /// The whole of `source`, stretched to the rectangle.
    void draw(const Bitmap& source, double x, double y, double width, double height, bool smooth = true);
    void fillRoundRect(double x, double y, double width, double height, double ellipseWidth, double ellipseHeight,
                       Color color, double alpha = 1);

private:
    struct Storage;

    int _width = 0;
    int _height = 0;
    std::shared_ptr<Storage> _storage;
};

} // namespace eng
