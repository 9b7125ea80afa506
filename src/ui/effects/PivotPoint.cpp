#include "ui/effects/PivotPoint.h"

#include "engine/display/DisplayObject.h"

namespace game::PivotPoint {

void center(DisplayObject* object) {
    setToPoint(object, object->boundsIn(object).center());
}

void setToPoint(DisplayObject* object, Point point) {
    object->setPosition(object->x() + (point.x - object->pivotX()) * object->scaleX(),
                        object->y() + (point.y - object->pivotY()) * object->scaleY());
    object->setPivot(point.x, point.y);
}

void reset(DisplayObject* object) {
    setToPoint(object, {});
}

} // namespace game::PivotPoint
