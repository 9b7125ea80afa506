#include "engine/input/TouchEvent.h"

#include "engine/display/DisplayObject.h"

#include <algorithm>

namespace eng {
namespace {

bool matches(const Touch& touch, const DisplayObject* object, TouchPhase phase, int id) {
    return (phase == TouchPhase::Any || touch.phase == phase) && (id == Touch::ANY_ID || touch.id == id) &&
           touch.isOn(object);
}

Point inSpaceOf(const DisplayObject* object, Point onStage) {
    return object ? object->toLocal(onStage) : onStage;
}

} // namespace

bool Touch::isOn(const DisplayObject* object) const {
    return std::find(chain.begin(), chain.end(), object) != chain.end();
}

Point pos(const Touch& touch, const DisplayObject* object) {
    return inSpaceOf(object, {touch.x, touch.y});
}

Point movement(const Touch& touch, const DisplayObject* object) {
    return pos(touch, object) - inSpaceOf(object, {touch.prevX, touch.prevY});
}

TouchEvent::TouchEvent(std::span<const Touch> touches) : Event(TOUCH, true), _touches(touches) {}

std::unique_ptr<Event> TouchEvent::clone() const {
    return std::make_unique<TouchEvent>(_touches);
}

const Touch* TouchEvent::touch(const DisplayObject* object, TouchPhase phase, int id) const {
    for (const Touch& touch : _touches)
        if (matches(touch, object, phase, id))
            return &touch;
    return nullptr;
}

std::vector<const Touch*> TouchEvent::touches(const DisplayObject* object, TouchPhase phase) const {
    std::vector<const Touch*> found;
    for (const Touch& touch : _touches)
        if (matches(touch, object, phase, Touch::ANY_ID))
            found.push_back(&touch);
    return found;
}

} // namespace eng
