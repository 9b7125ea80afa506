#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"
#include "engine/graphics/Bitmap.h"

namespace game {

struct TesselTool {
    /// The pixels of an object at its unscaled size, from (x, y) of its own coordinates. What lies beyond `width` and
    /// `height` stays transparent; 0 means the stage's.
    static Bitmap drawToBitmap(DisplayObject& object, int width = 0, int height = 0, double x = 0, double y = 0);
};

} // namespace game
