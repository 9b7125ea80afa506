#pragma once

#include "engine/base/Event.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

#include <span>
#include <vector>

namespace eng {

class DisplayObject;

enum class TouchPhase { Hover, Began, Moved, Stationary, Ended, Any };

/// A finger (ids from 1) or the mouse (0), in stage coordinates.
struct Touch {
    static constexpr int ANY_ID = -1;

    int id = 0;
    TouchPhase phase = TouchPhase::Hover;
    double x = 0;
    double y = 0;
    double prevX = 0; ///< in the round before
    double prevY = 0;
    bool isAlone = true; ///< or beside others that rest, and so no part of a pinch
    Ref<DisplayObject> target;
    /// The target and its ancestors when the touch began, but for those that have lost it since.
    std::vector<Ref<DisplayObject>> chain;

    bool isOn(const DisplayObject* object) const;
};

/// Where the touch is, in the object's coordinates.
Point pos(const Touch& touch, const DisplayObject* object);
/// Its way since the round before, in the object's coordinates.
Point movement(const Touch& touch, const DisplayObject* object);

/// "touch": one round of input, with all current touches in the order in which they began. An object that hears one
/// without a touch on itself has lost the touch that it had. Listen with a handler that takes `TouchEvent&`.
class TouchEvent : public Event {
public:
    static constexpr std::string_view TOUCH = "touch";

    explicit TouchEvent(std::span<const Touch> touches);
    std::unique_ptr<Event> clone() const override;
    std::string_view className() const override { return "TouchEvent"; }

    /// The first touch whose chain holds the object, or none. Like all that follows, valid during the delivery only.
    const Touch* touch(const DisplayObject* object, TouchPhase phase = TouchPhase::Any, int id = Touch::ANY_ID) const;
    std::vector<const Touch*> touches(const DisplayObject* object, TouchPhase phase = TouchPhase::Any) const;
    std::span<const Touch> allTouches() const { return _touches; }

private:
    std::span<const Touch> _touches;
};

} // namespace eng
