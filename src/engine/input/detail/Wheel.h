#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace eng {

class DisplayObject;
class TouchRouter;

/// The game knows no wheel, only fingers and a mouse. So a turn of it becomes a mouse that presses, drags and lifts;
/// and it presses on nothing but what can be scrolled, never on what lies there to be clicked or moved.
class Wheel {
public:
    explicit Wheel(TouchRouter& touches) : _touches(touches) {}

    /// Drags what lies under the pointer by that way, or further by it. Where nothing scrolls, nothing happens.
    void turn(Point pointer, Point way);
    /// Once in each frame, before its touches are delivered.
    void advance();
    /// Lifts the mouse where it is.
    void stop();
    /// The mouse is up already.
    void forget() {
        _isDragging = false;
        _way = {};
    }

    bool isDragging() const { return _isDragging; }
    /// The real mouse moves meanwhile.
    void movePointer(Point place) { _pointer = place; }

private:
    TouchRouter& _touches;
    Weak<DisplayObject> _dragged;
    bool _isDragging = false;
    Point _pointer;
    Point _place; ///< of the mouse that drags
    Point _way;   ///< that it has still to go
};

} // namespace eng
