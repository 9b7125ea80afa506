#pragma once

#include "ui/controls/BaseControl.h"
#include "ui/controls/ClickCallback.h"

namespace eng {
class TouchEvent;
} // namespace eng

namespace game {

/// A control that can be clicked. A click is a touch that began on the container and is released inside the bounds,
/// wherever it went between: the callback runs, then BUTTON_CLICKED is raised.
///
/// A subclass calls listenForTouches() in its initialize(), and shows a press in changeStates().
class BaseButton : public BaseControl {
public:
    static constexpr const char* LOG_CH = "[BaseButton]";

    enum State { DOWN_STATE = 1, UP_STATE, HOVER_IN_STATE, HOVER_OUT_STATE, OUT_STATE, DISABLED_STATE };

    explicit BaseButton(DisplayObject* container, ClickCallback callback = {});

    /// Runs the callback as a click does. What that throws is logged.
    virtual void onClick();
    /// The touch never sends the two hover states.
    virtual void changeStates(State) {}
    bool isDown() const { return _isDown; }

    ClickCallback clickCallback;
    std::any data; ///< for the callback and the events

protected:
    void destroy() override;
    void invalidateState() override;

    /// `bounds` is in the container's own coordinates, and does not follow its contents.
    void listenForTouches(const Rect& bounds);
    virtual void onTouchHandler(TouchEvent& event);

private:
    Rect _bounds;
    bool _isDown = false;
};

} // namespace game
