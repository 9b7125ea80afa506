/*
 * Collects copies of images and draws them in the order they were added. add() writes down how an
 * image stands at that moment, so moving or tinting it later does not reach the batch.
 */
#include "engine/display/QuadBatch.h"

#include "engine/base/Log.h"
#include "engine/display/Image.h"
#include "engine/render/Painter.h"

namespace eng {

void QuadBatch::dispose() {
    release();
    DisplayObject::dispose();
}

void QuadBatch::add(const Image* image) {
    if (!image)
        return logWarning("QuadBatch: there is no image to add");
    Texture* texture = image->texture();
    if (!texture || texture->width() <= 0 || texture->height() <= 0)
        return;
    const Rect own = image->boundsIn(image, true);
    // Copies are placed in texture units, so this scale applies before the image's matrix: a
    // texture 100 wide on an image 50 wide gets 0.5.
    const Matrix stretch{own.width / texture->width(), 0, 0, own.height / texture->height()};
    _copies.push_back({texture, image->matrix() * stretch, withAlpha(image->tint(), image->alpha()), image->blend(),
                       image->smoothing()});
}

Rect QuadBatch::contentBounds(const Matrix& toSpace) const {
    // Starting with no rectangle, not an empty one, keeps the origin out of the bounds.
    std::optional<Rect> all;
    for (const Copy& copy : _copies) {
        const Rect bounds = (toSpace * copy.placement).apply(Rect{0, 0, copy.texture->width(), copy.texture->height()});
        all = all ? enclosing(*all, bounds) : bounds;
    }
    return all.value_or(DisplayObject::contentBounds(toSpace));
}

void QuadBatch::render(Painter& painter) {
    for (const Copy& copy : _copies)
        painter.draw(*copy.texture, copy.placement, copy.color, copy.blend, copy.smoothing);
}

} // namespace eng
