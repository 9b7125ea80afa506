/*
 * Checks the request, works out the transform from the object to the pixels and leaves the drawing
 * to the screen.
 */
#include "engine/display/Snapshot.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/display/DisplayObject.h"
#include "engine/display/detail/Properties.h"
#include "engine/render/Screen.h"

namespace eng {

Bitmap snapshot(DisplayObject* object, int width, int height, double x, double y, bool placed, bool opaque) {
    if (width < 0 || height < 0 || width > Bitmap::MAX_SIDE || height > Bitmap::MAX_SIDE)
        throw Error("snapshot: a side must lie between 0 and " + std::to_string(Bitmap::MAX_SIDE));
    if (!object)
        logWarning("snapshot: there is no object");
    // These cases still give a bitmap of the wanted size, with nothing drawn into it.
    if (!object || !acceptNumber(x + y) || width == 0 || height == 0)
        return Bitmap(width, height);
    // Moves the area's corner to pixel (0, 0): with x = 10, a point at 12 lands on 2.
    const Matrix toPixels = Matrix::translation(-x, -y) * (placed ? object->matrix() : Matrix());
    return screen().snapshot(*object, toPixels, width, height, opaque);
}

} // namespace eng
