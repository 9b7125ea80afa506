#include "engine/render/detail/Damage.h"

#include "engine/render/detail/DrawList.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace eng {

namespace {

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

/// Finds the batch of a quad: at once when it is that of the last one, or beside it.
class BatchFinder {
public:
    explicit BatchFinder(const DrawList& list) : _batches(list.batches()) {}

    const Batch& batchOf(int quad) {
        while (quad < _batches[_found].first)
            --_found;
        while (_found + 1 < _batches.size() && quad >= _batches[_found + 1].first)
            ++_found;
        return _batches[_found];
    }

private:
    std::span<const Batch> _batches;
    std::size_t _found = 0;
};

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
    if (sum > _largestShare * _size.x * _size.y)
        addWhole();
}

void Damage::add(const Damage& more) {
    if (more._isWhole)
        addWhole();
    for (const Rect& part : more.parts())
        add(part);
}

void Damage::add(const DrawList& before, const DrawList& now) {
    const std::span<const Corners> old = before.quads(), latest = now.quads();
    BatchFinder oldBatches(before), latestBatches(now);
    const auto isKept = [&](int was, int is) {
        return std::memcmp(&old[was], &latest[is], sizeof(Corners)) == 0 &&
               oldBatches.batchOf(was).looksLike(latestBatches.batchOf(is));
    };
    if (old.size() == latest.size()) {
        for (std::size_t i = 0; i < old.size() && !_isWhole; ++i)
            if (!isKept(i, i)) {
                add(extentOf(old[i]));
                add(extentOf(latest[i]));
            }
        return;
    }
    // Quads that came or went move all that lie above them, which still look the same.
    const std::size_t fewer = std::min(old.size(), latest.size());
    std::size_t below = 0, above = 0;
    while (below < fewer && isKept(below, below))
        ++below;
    while (above < fewer - below && isKept(old.size() - 1 - above, latest.size() - 1 - above))
        ++above;
    for (const std::span<const Corners> quads : {old, latest})
        for (const Corners& quad : quads.subspan(below, quads.size() - above - below))
            add(extentOf(quad));
}

void Damage::addWhole() {
    _parts[0] = {0, 0, _size.x, _size.y};
    _count = 1;
    _isWhole = true;
}

} // namespace eng
