#include "engine/render/detail/Damage.h"

#include "engine/render/detail/DrawList.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

/// Of the picture's area.
constexpr double MOST_WORTH_SPARING = 0.5;
/// Drawing a part costs as much as this many pixels more.
constexpr double PIXELS_FOR_A_PART = 4000;

double areaOf(const Rect& rect) {
    return rect.width * rect.height;
}

Rect inWholePixels(const Rect& rect, Point size) {
    const double left = std::max(std::floor(rect.x), 0.0), top = std::max(std::floor(rect.y), 0.0);
    return {left, top, std::min(std::ceil(rect.right()), size.x) - left,
            std::min(std::ceil(rect.bottom()), size.y) - top};
}

} // namespace

void Damage::add(const Rect& part) {
    if (_isWhole)
        return;
    Rect added = inWholePixels(part, _size);
    if (added.empty() || std::ranges::any_of(parts(), [&](const Rect& each) { return around(each, added) == each; }))
        return;
    // Each part that is drawn as cheaply together with the new one is taken into it, and then all are looked at anew.
    for (std::size_t i = 0; i < _count;) {
        const Rect both = around(_parts[i], added);
        if (_count < MAX_PARTS && areaOf(both) > areaOf(_parts[i]) + areaOf(added) + PIXELS_FOR_A_PART) {
            ++i;
            continue;
        }
        added = both;
        _parts[i] = _parts[--_count];
        i = 0;
    }
    _parts[_count++] = added;

    double sum = 0;
    for (const Rect& each : parts())
        sum += areaOf(each);
    if (sum > MOST_WORTH_SPARING * _size.x * _size.y)
        addWhole();
}

void Damage::add(const Damage& more) {
    if (more._isWhole)
        addWhole();
    for (const Rect& part : more.parts())
        add(part);
}

void Damage::addWhole() {
    _parts[0] = {0, 0, _size.x, _size.y};
    _count = 1;
    _isWhole = true;
}

} // namespace eng
