#include "engine/input/detail/Wheel.h"

#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/input/Input.h"
#include "engine/input/detail/TouchRouter.h"
#include "engine/time/Engine.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

using Action = TouchRouter::Action;

/// Of the way that is left, in each frame: it starts at once and slows down.
constexpr double SHARE = 0.2;
/// A shorter step of a mouse is held back.
constexpr double SHORTEST_STEP = 11;

DisplayObject* scrollingAt(Point place) {
    DisplayObject* object = stage().targetAt(place, !engine().running());
    while (object && object->scrolling() == Scrolling::None)
        object = object->parent();
    return object;
}

/// What moves one way only is moved by any wheel: the usual one turns up and down.
Point along(Scrolling scrolling, Point way) {
    switch (scrolling) {
    case Scrolling::Horizontal: return {way.x + way.y, 0};
    case Scrolling::Vertical: return {0, way.x + way.y};
    default: return way;
    }
}

/// The fine steps of a touchpad add up to this first. What moves one way only turns pages, and a page wants a swipe.
double shortestDrag(Scrolling scrolling) {
    return scrolling == Scrolling::Both ? SHORTEST_STEP : 30;
}

double lengthOf(Point way) {
    return std::max(std::abs(way.x), std::abs(way.y));
}

Point wholePixels(Point way) {
    return {roundHalfUp(way.x), roundHalfUp(way.y)};
}

} // namespace

void Wheel::turn(Point pointer, Point way) {
    DisplayObject* under = scrollingAt(pointer);
    if (under != _dragged.get())
        stop();
    _dragged = under;
    if (!under)
        return;
    _pointer = pointer;
    _way = _way + along(under->scrolling(), way);
    if (_isDragging || lengthOf(_way) < shortestDrag(under->scrolling()))
        return;
    _isDragging = true;
    _place = pointer;
    _touches.enqueue(Input::MOUSE, Action::Press, _place, under);
}

void Wheel::advance() {
    if (!_isDragging)
        return;
    const double left = lengthOf(_way);
    const double length = std::max(left * SHARE, SHORTEST_STEP);
    const bool isLast = left - length < SHORTEST_STEP;
    const Point step = isLast ? _way : wholePixels(_way * (length / left));
    _place = _place + step;
    _way = _way - step;
    _touches.enqueue(Input::MOUSE, Action::Move, _place);
    if (isLast)
        stop();
}

void Wheel::stop() {
    _way = {};
    if (!std::exchange(_isDragging, false))
        return;
    _touches.enqueue(Input::MOUSE, Action::Release, _place);
    _touches.enqueue(Input::MOUSE, Action::Move, _pointer);
}

} // namespace eng
