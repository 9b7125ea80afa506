#pragma once

#include "engine/base/Matrix.h"
#include "engine/display/detail/FilterCache.h"

#include <functional>

namespace eng {

class Filter;
class Painter;
class Renderer;

/// Draws an object by itself and puts the picture through its filter and its mask. The picture lies along the object's
/// own axes, so a cached one can move and turn with it, and has as many pixels as the object covers on the screen.
class LayerMaker {
public:
    /// A stage unit measures `pixelRatio` pixels; `depth` layers are being made around this one.
    LayerMaker(Renderer& renderer, double pixelRatio, int depth)
        : _renderer(renderer), _pixelRatio(pixelRatio), _depth(depth) {}

    /// Only what comes to lie inside `seen`, in pixels, need be right.
    Layer make(DisplayObject& object, const Matrix& toPixels, const Rect& seen);
    /// See Painter::merge.
    Layer merge(const std::function<void(Painter&)>& drawParts, double density);

private:
    /// How far a filter moves pixels.
    struct Spread {
        Point reach;
        Point offset;
    };

    Layer compute(DisplayObject& object, const Filter* filter, const Matrix& toPixels, const Rect* seen);
    Spread spreadOf(const Filter* filter, const Matrix& pixelsToLayer) const;
    std::shared_ptr<Surface> filtered(std::shared_ptr<Surface> picture, const Filter& filter, Spread spread,
                                      const Rect& area);
    void applyMask(Layer& layer, DisplayObject& mask);

    Renderer& _renderer;
    double _pixelRatio;
    int _depth;
};

} // namespace eng
