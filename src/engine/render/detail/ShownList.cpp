/*
 * Compares a draw list with the one shown before it, quad by quad, and reports the places of those
 * that differ. Equal quads are first matched from the bottom and then from the top, so only what
 * is left between them can count as changed.
 */
#include "engine/render/detail/ShownList.h"

#include "engine/render/detail/Damage.h"
#include "engine/render/detail/GpuTexture.h"

#include <algorithm>
#include <cstring>

namespace eng {

void ShownList::Content::take(const DrawList& list) {
    quads.assign(list.quads().begin(), list.quads().end());
    looks.clear();
    lookOf.clear();
    for (const Batch& batch : list.batches()) {
        lookOf.insert(lookOf.end(), list.quadsOf(batch).size(), static_cast<int>(looks.size()));
        // The pointer alone would not do: a new texture may get the address of one that is gone,
        // but its version differs.
        looks.push_back({batch.texture.get(), batch.texture->version(), batch.blend, batch.smoothing, batch.clip});
    }
}

bool ShownList::isSame(std::size_t before, std::size_t now) const {
    return std::memcmp(&_before.quads[before], &_now.quads[now], sizeof(Corners)) == 0 &&
           _before.looks[_before.lookOf[before]] == _now.looks[_now.lookOf[now]];
}

void ShownList::update(const DrawList& list, Damage& damage) {
    _now.take(list);
    const std::size_t before = _before.quads.size(), now = _now.quads.size();
    // Quads that came or went move all that lie above them, which still look the same.
    std::size_t below = 0, above = 0;
    while (below < std::min(before, now) && isSame(below, below))
        ++below;
    // With A B C before and A X B C now, below is 1 and above is 2, so only X is damage.
    // Subtracting below keeps a quad from being matched twice.
    while (above < std::min(before, now) - below && isSame(before - 1 - above, now - 1 - above))
        ++above;
    const auto isKept = [&](std::size_t i) { return before == now && isSame(i, i); };
    for (std::size_t i = below; i < before - above; ++i)
        if (!isKept(i))
            damage.add(extentOf(_before.quads[i]));
    for (std::size_t i = below; i < now - above; ++i)
        if (!isKept(i))
            damage.add(extentOf(_now.quads[i]));
    std::swap(_before, _now);
}

} // namespace eng
