#include "engine/render/detail/DrawList.h"

#include <algorithm>

namespace eng {

void DrawList::grow() {
    _capacity = std::max(64, 2 * _capacity);
    _quads.resize(_capacity);
}

void DrawList::releaseTextures() {
    for (Batch& batch : _batches)
        batch.texture.reset();
}

std::span<const Corners> DrawList::quadsOf(const Batch& batch) const {
    const int end = &batch == &_batches.back() ? _count : (&batch + 1)->first;
    return quads().subspan(batch.first, end - batch.first);
}

Rect DrawList::extent() const {
    Point least{_quads[0][0].x, _quads[0][0].y};
    Point most = least;
    for (const Corners& quad : quads())
        for (const Vertex& vertex : quad) {
            least = {std::min<double>(least.x, vertex.x), std::min<double>(least.y, vertex.y)};
            most = {std::max<double>(most.x, vertex.x), std::max<double>(most.y, vertex.y)};
        }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

} // namespace eng
