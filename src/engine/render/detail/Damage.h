#pragma once

#include "engine/base/Geometry.h"

#include <array>
#include <span>

namespace eng {

class DrawList;

/// Which parts of a picture have to be drawn again: a few upright rectangles. When they come to so much that sparing
/// the rest would not pay, it is all of the picture.
class Damage {
public:
    Damage() = default;
    /// Of a picture of that size, so far without damage. Sparing the rest pays up to that share of its area.
    explicit Damage(Point size, double largestShare = 0.5) : _size(size), _largestShare(largestShare) {}

    Point size() const { return _size; }
    bool empty() const { return _count == 0; }
    bool isWhole() const { return _isWhole; }
    /// In whole pixels, inside the picture.
    std::span<const Rect> parts() const { return std::span(_parts).first(_count); }

    void add(const Rect& part);
    void add(const Damage& more);
    /// Where two pictures look different.
    void add(const DrawList& before, const DrawList& now);
    void addWhole();

private:
    static constexpr std::size_t MAX_PARTS = 8;

    Point _size;
    double _largestShare = 0;
    std::array<Rect, MAX_PARTS> _parts;
    std::size_t _count = 0;
    bool _isWhole = false;
};

} // namespace eng
