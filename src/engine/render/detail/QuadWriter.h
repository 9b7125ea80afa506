#pragma once

#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/DrawList.h"
#include "engine/render/detail/Simd.h"

namespace eng {

class Renderer;

/// What neighbours must have in common to go out in one draw.
struct Material {
    Surface* surface = nullptr;
    Blend blend = Blend::Normal;
    Smoothing smoothing = Smoothing::Bilinear;

    friend bool operator==(const Material&, const Material&) = default;
};

/// The corners of a quad in pixels, in the order of Corners.
struct Outline {
    Float4 top;    ///< left, right
    Float4 bottom; ///< right, left
};

/// Writes quads into a draw list. It gathers neighbours into batches, drops what lies outside the clip, and trims
/// upright quads to it: so a clip rarely ends a batch, and the software rasteriser keeps to its fast path.
class QuadWriter {
public:
    /// Nothing outside `area` will be looked at.
    QuadWriter(Renderer& renderer, DrawList& list, const Rect& area);

    const Rect& clip() const { return _clip; }
    void setClip(const Rect& clip);

    /// `color` is premultiplied.
    [[gnu::always_inline]] void add(Material material, Outline outline, Texels texels, Argb color) {
        const bool inside = allTrue((lesser(outline.top, outline.bottom) >= _clipLeast) &
                                    (greater(outline.top, outline.bottom) <= _clipMost));
        if (inside && material == _material) [[likely]]
            write(outline, texels, color);
        else
            addCarefully(material, outline, texels, color);
    }

private:
    [[gnu::always_inline]] void write(Outline outline, Texels texels, Argb color) {
        using Short4 = std::uint16_t __attribute__((vector_size(8)));
        const auto edges = std::bit_cast<Short4>(texels);
        const auto places = std::bit_cast<Float4>(__builtin_shufflevector(edges, edges, 0, 1, 2, 1, 2, 3, 0, 3));
        const auto colors = std::bit_cast<Float4>(Int4{} + static_cast<std::int32_t>(color));
        const Float4 top = pick<0, 4, 1, 5>(places, colors);
        const Float4 bottom = pick<2, 6, 3, 7>(places, colors);
        Corners& corners = _list.addQuad();
        corners[0] = std::bit_cast<Vertex>(pick<0, 1, 4, 5>(outline.top, top));
        corners[1] = std::bit_cast<Vertex>(pick<2, 3, 6, 7>(outline.top, top));
        corners[2] = std::bit_cast<Vertex>(pick<0, 1, 4, 5>(outline.bottom, bottom));
        corners[3] = std::bit_cast<Vertex>(pick<2, 3, 6, 7>(outline.bottom, bottom));
    }

    void addCarefully(Material material, Outline outline, Texels texels, Argb color);
    bool trim(const Surface& surface, Outline& outline, Texels& texels) const;
    bool beginBatch(Material material, bool scissored);
    bool fillsArea(const Outline& outline) const;

    Float4 _clipLeast; ///< left, top, left, top
    Float4 _clipMost;
    DrawList& _list;
    Material _material; ///< of the open batch
    bool _scissored = false;
    Renderer& _renderer;
    Rect _area;
    Rect _clip;
};

} // namespace eng
