#pragma once

#include "engine/base/Geometry.h"
#include "engine/graphics/Color.h"

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace eng {

class GpuTexture;
class Surface;

struct Vertex {
    float x, y;
    std::uint16_t u, v; ///< in TEXEL_STEPS
    Argb color;         ///< premultiplied
};

/// Top left, top right, bottom right, bottom left, as seen in the texture.
struct alignas(16) Corners : std::array<Vertex, 4> {};

/// The upright rectangle around a quad, and around two others.
Rect extentOf(const Corners& quad);
Rect around(const Rect& a, const Rect& b);

/// Neighbouring quads that go out in one draw.
struct Batch {
    /// Whether a quad of that colour replaces all that it covers.
    bool hides(Argb color) const;
    /// Whether the same quad looks the same in the other.
    bool looksLike(const Batch& other) const;

    std::shared_ptr<Surface> surface;
    std::shared_ptr<GpuTexture> texture; ///< the surface's when it was recorded: a last picture outlives a disposal
    Blend blend;
    Smoothing smoothing;
    std::optional<Rect> clip;
    int first;        ///< of the list's quads
    unsigned version; ///< of the texture's pixels, when the list was complete
};

/// A picture as textured quads, from back to front, ready for the graphics driver. Clearing keeps the memory, so a
/// scene that has settled allocates nothing.
class DrawList {
public:
    // Recording.
    void clear() {
        _count = 0;
        _batches.clear();
    }
    void beginBatch(Batch batch) {
        batch.first = _count;
        _batches.push_back(std::move(batch));
    }
    Corners& addQuad() {
        if (_count == _capacity) [[unlikely]]
            grow();
        return _quads.data()[_count++];
    }
    /// Forgets all that lies below the open batch, which is still empty.
    void dropHidden();
    /// Takes over those quads of another list that touch the rectangle.
    void addTouching(const Rect& part, const DrawList& other);
    /// For a list that is kept and recorded again from its surfaces, so that a disposed texture is really freed.
    void releaseTextures();
    // For a list that the next one is compared with: when it is complete, and when its pictures may be used anew.
    void noteVersions();
    void releaseSurfaces();

    // Reading.
    bool empty() const { return _count == 0; }
    std::span<const Batch> batches() const { return _batches; }
    std::span<const Corners> quads() const { return std::span(_quads).first(_count); }
    std::span<const Corners> quadsOf(const Batch& batch) const;
    /// The rectangle around all quads of a list that is not empty.
    Rect extent() const;

    /// The list's coordinates are pixels; it was recorded with so many for each unit of what it shows.
    double density = 1;

private:
    void grow();

    std::vector<Corners> _quads;
    std::vector<Batch> _batches;
    int _count = 0;
    int _capacity = 0;
};

} // namespace eng
