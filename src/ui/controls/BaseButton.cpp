#include "ui/controls/BaseButton.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/input/TouchEvent.h"

namespace game {

BaseButton::BaseButton(DisplayObject* container, ClickCallback callback)
    : BaseControl(container), clickCallback(std::move(callback)) {}

void BaseButton::listenForTouches(const Rect& bounds) {
    _bounds = bounds;
    getParent()->setHandCursor(true);
    getParent()->on(TouchEvent::TOUCH, this, &BaseButton::onTouchHandler);
}

void BaseButton::destroy() {
    if (getParent())
        getParent()->off(TouchEvent::TOUCH, this, &BaseButton::onTouchHandler);
    clickCallback = {};
    data.reset();
}

void BaseButton::invalidateState() {
    getParent()->setHandCursor(enabled());
    changeStates(enabled() ? UP_STATE : DISABLED_STATE);
    BaseControl::invalidateState();
}

void BaseButton::onTouchHandler(TouchEvent& event) {
    const Touch* finger = event.touch(getParent());
    if (!finger) {
        // A lock or a cover took the touch away: no release will come to lift the button.
        if (std::exchange(_isDown, false))
            changeStates(OUT_STATE);
        return;
    }
    if (!enabled() || !touch())
        return;

    const bool inside = _bounds.contains(pos(*finger, getParent()));
    if (finger->phase == TouchPhase::Began && inside) {
        _isDown = true;
        changeStates(DOWN_STATE);
        raise(UIControlEvent::BUTTON_DOWN, data);
    } else if (finger->phase == TouchPhase::Ended && inside) {
        _isDown = false;
        changeStates(UP_STATE);
        onClick();
        raise(UIControlEvent::BUTTON_CLICKED, data);
    } else if (finger->phase == TouchPhase::Moved && !inside) {
        _isDown = false;
        changeStates(OUT_STATE);
    }
}

void BaseButton::onClick() {
    // Copies, because the callback may end this button.
    const ClickCallback callback = clickCallback;
    const std::any argument = data;
    if (!callback)
        return;
    try {
        callback(argument);
    } catch (const std::exception& error) {
        const auto* traced = dynamic_cast<const Error*>(&error);
        Log::e(std::string(LOG_CH) +
               "::onTouchHandler - clickCallback.length = " + std::to_string(callback.parameterCount()) +
               ",error = " + error.what() + (traced ? "\n" + traced->stack() : ""));
    }
}

} // namespace game
