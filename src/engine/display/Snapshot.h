#pragma once

#include "engine/graphics/Bitmap.h"

namespace eng {

class DisplayObject;

/// A picture of the object alone, at full alpha, one pixel for each unit: the area (x, y, width, height) of its own
/// coordinates or, when `placed`, of its parent's. An `opaque` one lies on black. Throws for a side above
/// Bitmap::MAX_SIDE. On the null back end nothing is drawn into it.
Bitmap snapshot(DisplayObject* object, int width, int height, double x = 0, double y = 0, bool placed = false,
                bool opaque = false);

} // namespace eng
