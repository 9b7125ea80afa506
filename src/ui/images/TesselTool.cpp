/*
 * Draws a display object into a bitmap of its own.
 */
#include "ui/images/TesselTool.h"

#include "engine/display/Snapshot.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"

#include <algorithm>

namespace game {

Bitmap TesselTool::drawToBitmap(DisplayObject& object, int width, int height, double x, double y) {
    const Rect own = object.boundsIn(&object);
    const auto pixels = [](double length) { return std::clamp(toInt32(length), 1, Bitmap::MAX_SIDE); };
    // The bitmap has the size of the object, not of the request: an object of 300 x 200 with a
    // `width` of 100 still gives 300 columns, of which the first 100 are drawn.
    Bitmap picture(pixels(own.width), pixels(own.height));
    // Only as much is drawn as is kept.
    const Bitmap drawn = snapshot(&object, std::min(picture.width(), pixels(width > 0 ? width : stage().width())),
                                  std::min(picture.height(), pixels(height > 0 ? height : stage().height())), x, y);
    picture.copy(drawn, {0, 0, double(drawn.width()), double(drawn.height())}, 0, 0);
    return picture;
}

} // namespace game
