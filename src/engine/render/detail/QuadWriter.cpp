/*
 * Handles the quads that the inline path in add turns away: those of another material and those
 * not wholly inside the clip. It drops what cannot be seen, trims what it can, and opens a new
 * batch where the material changes or a scissor becomes necessary. The remembered material and
 * scissor describe the list's open batch, so they must change together with it.
 */
#include "engine/render/detail/QuadWriter.h"

#include "engine/render/detail/GpuTexture.h"
#include "engine/render/detail/Renderer.h"

#include <cmath>

namespace eng {

QuadWriter::QuadWriter(Renderer& renderer, DrawList& list, const Rect& area)
    : _list(list), _renderer(renderer), _area(area) {
    setClip(area);
}

void QuadWriter::setClip(const Rect& clip) {
    _clip = clip;
    _clipLeast = toFloat4(clip.x, clip.y, clip.x, clip.y);
    _clipMost = toFloat4(clip.right(), clip.bottom(), clip.right(), clip.bottom());
    // The open batch has the old clip as its scissor, so no further quad may join it; an empty
    // material matches none.
    if (std::exchange(_scissored, false))
        _material = {};
}

void QuadWriter::addCarefully(Material material, Outline outline, Texels texels, Argb color) {
    Float4 least = lesser(outline.top, outline.bottom);
    Float4 most = greater(outline.top, outline.bottom);
    least = lesser(least, pick<2, 3, 0, 1>(least));
    most = greater(most, pick<2, 3, 0, 1>(most));
    const Float4 size = most - least;
    // An infinite number or NaN minus itself is not 0, which catches both.
    const bool finite = allTrue(size - size == 0);
    if (!finite || !allTrue((least < _clipMost) & (most > _clipLeast) & (size > 0)))
        return;

    const bool inside = allTrue((least >= _clipLeast) & (most <= _clipMost));
    const bool scissored = !inside && !trim(*material.surface, outline, texels) && _clip != _area;
    // A quad that needs no scissor may join a batch that has one, as it lies inside that same
    // clip.
    if (material != _material || (scissored && !_scissored)) {
        if (!beginBatch(material, scissored))
            return;
        if (!scissored && fillsArea(outline) && _list.batches().back().hides(color))
            _list.dropHidden();
    }
    write(outline, texels, color);
}

/// False for a quad that is turned, or so enlarged that the steps of its texture are too coarse for its new edges.
bool QuadWriter::trim(const Surface& surface, Outline& outline, Texels& texels) const {
    const Float4 edges = pick<0, 1, 4, 5>(outline.top, outline.bottom);
    if (outline.top[1] != outline.top[3] || outline.top[0] != outline.bottom[2])
        return false;
    const Float4 steps = toFloat4(texels[0], texels[1], texels[2], texels[3]);
    const Float4 stepsPerPixel = (steps - pick<2, 3, 0, 1>(steps)) / (edges - pick<2, 3, 0, 1>(edges));
    const bool oneColor = surface.width() == 1 && surface.height() == 1;
    // Squared, so that a mirrored quad, whose ratio is negative, can pass too.
    if (!oneColor && !allTrue(stepsPerPixel * stepsPerPixel >= 1))
        return false;

    const Float4 trimmed = lesser(greater(edges, _clipLeast), _clipMost);
    // Steps from 0 to 1000 over edges from 0 to 100 are 10 per pixel, so a left edge cut to 25
    // gets step 250. The half makes the cast below round.
    const Float4 trimmedSteps = steps + (trimmed - edges) * stepsPerPixel + 0.5f;
    outline = {pick<0, 1, 2, 1>(trimmed), pick<2, 3, 0, 3>(trimmed)};
    for (int edge = 0; edge < 4; ++edge)
        texels[edge] = static_cast<std::uint16_t>(trimmedSteps[edge]);
    return true;
}

// A mirrored quad is not recognised, which merely leaves hidden batches in the list.
bool QuadWriter::fillsArea(const Outline& outline) const {
    const Float4 edges = pick<0, 1, 4, 5>(outline.top, outline.bottom);
    const bool isUpright = outline.top[1] == outline.top[3] && outline.top[0] == outline.bottom[2];
    return isUpright && edges[0] <= _area.x && edges[1] <= _area.y && edges[2] >= _area.right() &&
           edges[3] >= _area.bottom();
}

/// False when the surface has no pixels that show.
bool QuadWriter::beginBatch(Material material, bool scissored) {
    const std::shared_ptr<GpuTexture>& texture = _renderer.textureOf(*material.surface);
    const bool adds = material.blend != Blend::None && material.blend != Blend::Inherit;
    if (!texture || (adds && texture->blank()))
        return false;
    _list.beginBatch({material.surface->shared_from_this(), texture, material.blend, material.smoothing,
                      scissored ? std::optional(_clip) : std::nullopt});
    _material = material;
    _scissored = scissored;
    return true;
}

} // namespace eng
