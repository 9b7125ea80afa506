/*
 * Paints an object, or parts that a caller draws, into a draw list, has Effects turn that into a
 * picture, and returns it with the place it takes in their own coordinates. make chooses between a
 * picture from the filter's cache and a new one; compute draws and filters; the mask comes last.
 * Layers nest: the painter made here gets a depth one higher, so an inner layer fills another
 * scratch list than the outer one. A result without a surface means that there is nothing to show.
 */
#include "engine/render/detail/LayerMaker.h"

#include "engine/display/ColorMatrix.h"
#include "engine/display/DisplayObject.h"
#include "engine/display/Glow.h"
#include "engine/render/detail/Renderer.h"
#include "engine/render/detail/TreePainter.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

/// Masks that mask each other would never end.
constexpr int MAX_DEPTH = 16;
/// Sides are multiples of it, so that pictures of nearly one size share the pool's. None is then a power of two, for
/// which the software rasteriser would compile each shader anew.
constexpr double SIDE_STEP = 24;
/// A cached picture is computed again when its object has grown or shrunk by more.
constexpr double MAX_CACHE_STRETCH = 1.5;

// The lengths in pixels of one unit along each of the object's axes, whatever its turn: a = 0, b =
// 2, c = -2, d = 0 gives 2 and 2.
Point densityOf(const Matrix& toPixels) {
    return {Point{toPixels.a, toPixels.b}.length(), Point{toPixels.c, toPixels.d}.length()};
}

// Growing and shrinking count alike: a picture kept at density 2 serves from about 1.34 up to 3.
// An entry without a surface never serves, so it is computed again each time.
bool serves(const Layer& kept, Point density) {
    const auto near = [](double a, double b) { return std::max(a, b) <= std::min(a, b) * MAX_CACHE_STRETCH; };
    return kept.surface && near(kept.density.x, density.x) && near(kept.density.y, density.y);
}

/// From the object's coordinates to its layer's. It keeps the fraction of the object's place, so the pixels of an
/// upright layer fall on those of the screen and stay sharp.
Matrix layerSpace(const Matrix& toPixels) {
    const Point density = densityOf(toPixels);
    // The sign follows the axis, since the layer itself is not mirrored. With a = -1 and tx =
    // 10.25 the fraction is -0.25, and a layer place is 10 minus the pixel's, a whole shift; +0.25
    // would put it half a pixel off.
    const auto fraction = [](double place, double axis) { return std::copysign(place - std::floor(place), axis); };
    return {density.x, 0, 0, density.y, fraction(toPixels.tx, toPixels.a), fraction(toPixels.ty, toPixels.d)};
}

Rect widened(const Rect& rect, Point margin) {
    return {rect.x - margin.x, rect.y - margin.y, rect.width + 2 * margin.x, rect.height + 2 * margin.y};
}

// A rectangle from 3.4 to 33.4 starts at 3 and needs 30.4, which takes two steps, so it becomes 3
// to 51.
Rect inWholeSteps(const Rect& rect) {
    const Point corner{std::floor(rect.x), std::floor(rect.y)};
    return {corner.x, corner.y, std::ceil((rect.right() - corner.x) / SIDE_STEP) * SIDE_STEP,
            std::ceil((rect.bottom() - corner.y) / SIDE_STEP) * SIDE_STEP};
}

int pixelsFor(double length) {
    return static_cast<int>(std::clamp<double>(std::ceil(length), 1, Bitmap::MAX_SIDE));
}

} // namespace

Layer LayerMaker::make(DisplayObject& object, const Matrix& toPixels, const Rect& seen) {
    // compute inverts the matrix, so one that is flat, infinite or not a number ends here.
    if (_depth >= MAX_DEPTH || !std::isnormal(toPixels.determinant()) || !std::isfinite(toPixels.tx + toPixels.ty))
        return {};
    const Filter* filter = object.filter() && !object.filter()->disposed() ? object.filter() : nullptr;
    Layer layer;
    if (FilterCache* cache = filter ? filter->keptPictures() : nullptr) {
        Layer& kept = (*cache)[&object];
        // A kept picture may be shown at another place later, so it is computed whole, without
        // regard to what is seen now.
        if (!serves(kept, densityOf(toPixels)))
            kept = compute(object, filter, toPixels, nullptr);
        // The mask goes on this copy; the cache keeps the picture without it.
        layer = kept;
    } else {
        layer = compute(object, filter, toPixels, &seen);
    }
    if (layer.surface && object.mask())
        applyMask(layer, *object.mask());
    return layer;
}

Layer LayerMaker::merge(const std::function<void(Painter&)>& drawParts, double density) {
    const Matrix toLayer{density, 0, 0, density};
    DrawList& list = _renderer.scratchList(_depth);
    TreePainter(_renderer, list, TreePainter::EVERYWHERE, _pixelRatio, _depth + 1).paintParts(drawParts, toLayer);
    if (list.empty())
        return {};

    const Rect area = inWholeSteps(widened(list.extent(), {1, 1}));
    Effects::Picture picture = _renderer.effects().draw(list, area, pixelsFor(area.width), pixelsFor(area.height));
    list.clear();
    return {std::move(picture), toLayer.inverse().apply(area), {density, density}};
}

Layer LayerMaker::compute(DisplayObject& object, const Filter* filter, const Matrix& toPixels, const Rect* seen) {
    const Matrix toLayer = layerSpace(toPixels);
    const Matrix pixelsToLayer = toLayer * toPixels.inverse();
    const Spread spread = spreadOf(filter, pixelsToLayer);
    // One pixel more leaves a clear border, which is what a blur and a turned picture read beyond the edge.
    const Point margin{std::ceil(spread.reach.x + std::abs(spread.offset.x)) + 1,
                       std::ceil(spread.reach.y + std::abs(spread.offset.y)) + 1};
    const Rect wanted = seen ? widened(pixelsToLayer.apply(*seen), margin) : TreePainter::EVERYWHERE;

    DrawList& list = _renderer.scratchList(_depth);
    TreePainter(_renderer, list, wanted, _pixelRatio, _depth + 1).paintBare(object, toLayer);
    if (list.empty())
        return {};
    const Rect area = inWholeSteps(widened(cutTo(list.extent(), wanted), margin));
    // Under a glow the object itself stays sharp; only the halo has the filter's resolution.
    const double resolution = filter && filter->kind() != Filter::Kind::Glow ? filter->resolution() : 1;
    Effects::Picture picture =
        _renderer.effects().draw(list, area, pixelsFor(area.width * resolution), pixelsFor(area.height * resolution));
    list.clear();
    if (filter)
        picture = filtered(std::move(picture), *filter, spread, area);
    return {std::move(picture), toLayer.inverse().apply(area), densityOf(toPixels)};
}

LayerMaker::Spread LayerMaker::spreadOf(const Filter* filter, const Matrix& pixelsToLayer) const {
    if (!filter || filter->kind() == Filter::Kind::ColorMatrix)
        return {};
    const auto& blur = static_cast<const Blur&>(*filter);
    // A width of 4 at a pixel ratio of 2 and a resolution of 0.5 reaches 16. Widths below 1 count
    // as 1.
    const auto reach = [&](double width) {
        return std::min<double>(std::max(width, 1.0) * _pixelRatio / blur.resolution(), Bitmap::MAX_SIDE);
    };
    const Point offset = filter->kind() == Filter::Kind::Glow ? static_cast<const Glow&>(blur).offset() : Point();
    // Taking away the image of the origin drops the shift, as an offset is a direction and not a
    // place.
    return {{reach(blur.blurX()), reach(blur.blurY())},
            pixelsToLayer.apply(offset * _pixelRatio) - pixelsToLayer.apply(Point())};
}

std::shared_ptr<Surface> LayerMaker::filtered(std::shared_ptr<Surface> picture, const Filter& filter, Spread spread,
                                              const Rect& area) {
    Effects& effects = _renderer.effects();
    const auto asFraction = [&](Point way) { return Point{way.x / area.width, way.y / area.height}; };
    switch (filter.kind()) {
    case Filter::Kind::ColorMatrix: return effects.recolor(*picture, static_cast<const ColorMatrix&>(filter).rows());
    // compute has already drawn this picture at the filter's resolution, hence the 1. For a glow
    // it drew in full, so the blur below is given the resolution.
    case Filter::Kind::Blur: return effects.blur(*picture, asFraction(spread.reach), 1);
    case Filter::Kind::Glow: break;
    }
    const Effects::Picture halo = effects.blur(*picture, asFraction(spread.reach), filter.resolution());
    return effects.glow(*picture, *halo, static_cast<const Glow&>(filter), asFraction(spread.offset));
}

void LayerMaker::applyMask(Layer& layer, DisplayObject& mask) {
    const int width = layer.surface->width();
    const int height = layer.surface->height();
    const Rect area{0, 0, static_cast<double>(width), static_cast<double>(height)};
    // The layer's area is in the object's coordinates. With x = -10, a width of 100 and 200
    // pixels, -10 goes to 0 and 90 to 200.
    const Matrix toLayer = Matrix{area.width / layer.area.width, 0, 0, area.height / layer.area.height} *
                           Matrix::translation(-layer.area.x, -layer.area.y);
    DrawList& list = _renderer.scratchList(_depth);
    TreePainter(_renderer, list, area, _pixelRatio, _depth + 1).paintMask(mask, toLayer);
    Effects& effects = _renderer.effects();
    // An empty list is drawn too, unlike in compute: a mask that paints nothing is still applied.
    layer.surface = effects.mask(*layer.surface, *effects.draw(list, area, width, height));
    list.clear();
}

} // namespace eng
