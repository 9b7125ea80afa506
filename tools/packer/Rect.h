/*
 * Describes a rectangle by its corner and size; right and bottom lie just past the last pixel.
 */
#pragma once

namespace packer {

/// A rectangle of whole pixels.
struct Rect {
    int x = 0, y = 0, w = 0, h = 0;

    int right() const { return x + w; }
    int bottom() const { return y + h; }
    bool contains(const Rect& o) const {
        return x <= o.x && y <= o.y && right() >= o.right() && bottom() >= o.bottom();
    }
    // Touching is no overlap: with x 0 and 4, both 4 wide, 4 < 4 fails.
    bool overlaps(const Rect& o) const { return x < o.right() && o.x < right() && y < o.bottom() && o.y < bottom(); }
    bool operator==(const Rect&) const = default;
};

} // namespace packer
