/*
 * Fills the window's bars around the stage with a repeated tile. layOut() records tiles for the
 * whole window into _list, and draw() hands that same list to the batcher once for each bar that
 * has an area. The list is made anew only when the window's size or the stage's scale differs from
 * _shape.
 */
#include "engine/render/detail/Wallpaper.h"

#include "engine/display/Stage.h"
#include "engine/graphics/Texture.h"
#include "engine/render/detail/Batcher.h"
#include "engine/render/detail/TreePainter.h"

#include <algorithm>
#include <cmath>

namespace eng {

void Wallpaper::draw(Renderer& renderer, Batcher& batcher, const Rect& place, Point windowSize) {
    const Rect window{0, 0, windowSize.x, windowSize.y};
    const double scale = place.width / stage().width();
    if (const std::pair shape(window, scale); std::exchange(_shape, shape) != shape)
        layOut(renderer, window, scale);
    // A window of 1000 by 600 with the stage at 100, 0, 800 by 600 has bars from 0 to 100 and from
    // 900 to 1000; the other two are empty.
    const Rect bars[] = {{0, 0, place.x, window.height},
                         {place.right(), 0, window.width - place.right(), window.height},
                         {0, 0, window.width, place.y},
                         {0, place.bottom(), window.width, window.height - place.bottom()}};
    for (const Rect& bar : bars)
        if (!bar.empty())
            batcher.draw(_list, window, {window, false, bar});
}

/// The pattern is made smaller once, so that each frame only copies it.
void Wallpaper::layOut(Renderer& renderer, const Rect& window, double scale) {
    // At least one pixel, or the loops below would step by zero and never end.
    const auto scaled = [&](int side) { return std::max(static_cast<int>(std::lrint(side * scale)), 1); };
    Bitmap tile(scaled(_pattern.width()), scaled(_pattern.height()));
    tile.draw(_pattern, 0, 0, tile.width(), tile.height());
    const auto texture = make<Texture>(tile);
    _list.clear();
    TreePainter(renderer, _list, window, 1)
        .paintParts(
            [&](Painter& painter) {
                for (int y = 0; y < window.height; y += tile.height())
                    for (int x = 0; x < window.width; x += tile.width())
                        painter.draw(*texture, Matrix::translation(x, y));
            },
            {});
}

} // namespace eng
