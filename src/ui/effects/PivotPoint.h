#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"

namespace eng {
class DisplayObject;
}

// Moving the pivot of an object without moving what is seen. Its rotation is not considered.
namespace game::PivotPoint {

/// To the middle of its contents.
void center(DisplayObject* object);
/// To a point in its own coordinates.
void setToPoint(DisplayObject* object, Point point);
void reset(DisplayObject* object);

} // namespace game::PivotPoint
