/*
 * Follows one touch from its start on the button to its end and shows the down picture while that
 * touch is over it. onButtonTouch claims the touch by its id, and endPress gives it up, also when
 * the button is disabled or leaves the stage.
 */
#include "engine/display/Button.h"

#include "engine/input/TouchEvent.h"

namespace eng {

Button::Button(Ref<Texture> up, Ref<Texture> down)
    : _up(std::move(up)), _down(std::move(down)), _image(make<Image>(_up)) {
    // Here and not in made(), so that a derived constructor finds child 0 in its place.
    Sprite::addAt(_image, 0);
    on(TouchEvent::TOUCH, this, &Button::onButtonTouch);
    on(REMOVED_FROM_STAGE, this, &Button::endPress);
}

void Button::setEnabled(bool enabled) {
    _enabled = enabled;
    if (!enabled)
        endPress();
}

void Button::setUpTexture(Ref<Texture> texture) {
    _up = std::move(texture);
    showPressed(_pressed);
}

void Button::setDownTexture(Ref<Texture> texture) {
    _down = std::move(texture);
    showPressed(_pressed);
}

void Button::onButtonTouch(TouchEvent& event) {
    if (const Touch* began = event.touch(this, TouchPhase::Began); began && _enabled && _touchId == NO_TOUCH)
        _touchId = began->id;
    if (_touchId == NO_TOUCH)
        return;
    const Touch* touch = event.touch(this, TouchPhase::Any, _touchId);
    const bool over = touch && hitTest(pos(*touch, this));
    if (touch && touch->phase != TouchPhase::Ended)
        return showPressed(over);
    // Comes before the dispatch, so that a handler of TRIGGERED already finds the button released.
    endPress();
    if (over)
        dispatch(Event(TRIGGERED, true));
}

void Button::endPress() {
    _touchId = NO_TOUCH;
    if (_pressed)
        showPressed(false);
}

void Button::showPressed(bool pressed) {
    _pressed = pressed;
    // Without a down texture the up texture stays, though pressed() is true.
    _image->setTexture(pressed && _down ? _down : _up);
}

} // namespace eng
