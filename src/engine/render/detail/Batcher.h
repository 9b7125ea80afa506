#pragma once

#include "engine/base/Matrix.h"
#include "engine/render/detail/DrawList.h"
#include "engine/render/detail/Program.h"

namespace eng {

/// Where on the bound target a list is drawn.
struct Viewport {
    Rect pixels;                             ///< whole numbers, as the driver counts them
    bool topDown = true;                     ///< false for a window, whose first row is its lowest
    std::optional<Rect> part = std::nullopt; ///< of the pixels: all that may be changed
};

/// Hands draw lists to the graphics driver: one upload for a list, one draw for each of its batches.
class Batcher {
public:
    explicit Batcher(bool software);

    /// Fills the whole bound target.
    void clear(bool opaque);
    /// Stretches `area` of the list's coordinates over the viewport.
    void draw(const DrawList& list, const Rect& area, const Viewport& viewport);
    /// For passes that read textures with a program of their own: bilinear, without blending.
    void prepareForPass();

private:
    void upload(std::span<const Corners> quads);
    void setTexture(const Batch& batch);
    void setSmoothing(Smoothing smoothing);
    void setBlend(Blend blend);
    void setScissor(const std::optional<Rect>& pixels);
    void drawQuads(int first, int count) const;

    Program _program;
    int _placeUniform = 0;
    int _texelUniform = 0;
    unsigned _samplers[3] = {}; ///< for each Smoothing
    int _indexedQuads = 0;
    bool _software;
    int _quadsInOneDraw;

    // What the driver was last told.
    const GpuTexture* _texture = nullptr;
    Point _texel;
    Smoothing _smoothing = Smoothing::Bilinear;
    Blend _blend = Blend::None;
    bool _scissored = false;
};

} // namespace eng
