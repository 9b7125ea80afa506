#include "engine/render/detail/DrawList.h"

#include "engine/render/detail/GpuTexture.h"

#include <algorithm>
#include <utility>

namespace eng {

Rect extentOf(const Corners& quad) {
    Point least{quad[0].x, quad[0].y}, most = least;
    for (const Vertex& vertex : quad) {
        least = {std::min<double>(least.x, vertex.x), std::min<double>(least.y, vertex.y)};
        most = {std::max<double>(most.x, vertex.x), std::max<double>(most.y, vertex.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

Rect around(const Rect& a, const Rect& b) {
    const Point corner{std::min(a.x, b.x), std::min(a.y, b.y)};
    return {corner.x, corner.y, std::max(a.right(), b.right()) - corner.x, std::max(a.bottom(), b.bottom()) - corner.y};
}

bool Batch::hides(Argb color) const {
    return blend == Blend::None || (blend == Blend::Normal && texture->opaque() && color >= 0xFF000000);
}

bool Batch::looksLike(const Batch& other) const {
    return version == other.version && blend == other.blend && smoothing == other.smoothing && clip == other.clip;
}

void DrawList::dropHidden() {
    _batches.erase(_batches.begin(), _batches.end() - 1);
    _batches.back().first = _count = 0;
}

void DrawList::addTouching(const Rect& part, const DrawList& other) {
    for (const Batch& batch : other.batches()) {
        bool isOpen = false;
        for (const Corners& quad : other.quadsOf(batch)) {
            const Rect extent = extentOf(quad);
            if (extent.x >= part.right() || extent.right() <= part.x || extent.y >= part.bottom() ||
                extent.bottom() <= part.y)
                continue;
            if (!std::exchange(isOpen, true))
                beginBatch(batch);
            addQuad() = quad;
        }
    }
}

void DrawList::grow() {
    _capacity = std::max(64, 2 * _capacity);
    _quads.resize(_capacity);
}

void DrawList::releaseTextures() {
    for (Batch& batch : _batches)
        batch.texture.reset();
}

void DrawList::noteVersions() {
    for (Batch& batch : _batches)
        batch.version = batch.texture->version();
}

void DrawList::releaseSurfaces() {
    releaseTextures();
    for (Batch& batch : _batches)
        batch.surface.reset();
}

std::span<const Corners> DrawList::quadsOf(const Batch& batch) const {
    const int end = &batch == &_batches.back() ? _count : (&batch + 1)->first;
    return quads().subspan(batch.first, end - batch.first);
}

Rect DrawList::extent() const {
    Rect all = extentOf(_quads[0]);
    for (const Corners& quad : quads())
        all = around(all, extentOf(quad));
    return all;
}

} // namespace eng
