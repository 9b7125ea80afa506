#pragma once

#include "engine/base/Matrix.h"
#include "engine/graphics/Color.h"

#include <functional>
#include <span>

namespace eng {

class Texture;
struct Layer;

/// An upright piece of a texture at a place of the object that is drawn: a glyph, say.
struct Patch {
    float left, top, right, bottom;    ///< in the object's own coordinates
    std::uint16_t x, y, width, height; ///< in pixels, from the corner of the texture's source()
    Argb color = 0xFFFFFFFF;           ///< multiplied in; not premultiplied
};

/// What DisplayObject::render draws with. Coordinates are the object's own; its place, alpha, tint, blend mode and
/// clip, and those of its ancestors, are already in force.
class Painter {
public:
    /// The whole texture at its natural size, mapped by `placement` and multiplied by `color` (not premultiplied).
    virtual void draw(const Texture& texture, const Matrix& placement, Argb color = 0xFFFFFFFF,
                      Blend blend = Blend::Inherit, Smoothing smoothing = Smoothing::Bilinear) = 0;
    /// Many pieces of one texture: much the cheapest way for text.
    virtual void draw(const Texture& texture, std::span<const Patch> patches) = 0;
    virtual void fill(const Rect& rect, Argb color) = 0;

    // For parts that cover each other, and would shine through each other if each faded by itself.
    /// Whether the alpha in force is below 1.
    virtual bool fades() const = 0;
    /// One picture of all that `drawParts` draws, at full alpha, with `density` pixels for each unit. It may be kept.
    virtual Layer merge(const std::function<void(Painter&)>& drawParts, double density) = 0;
    virtual void draw(const Layer& layer, Point shift) = 0;

    /// From the object's own coordinates to the pixels that are drawn into.
    virtual Matrix toPixels() const = 0;

protected:
    ~Painter() = default;
};

} // namespace eng
