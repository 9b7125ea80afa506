/*
 * Replaces the contents of a container with three pictures of which one is visible, and turns
 * touches into button events. A toggle changes its picture through setSelected when the touch
 * ends; a plain button follows press, release and hover directly. The pictures sit in a hint
 * container, so the tooltip covers them all.
 */
#include "ui/controls/StatesButton.h"

#include "engine/input/TouchEvent.h"
#include "ui/hint/HintContainer.h"

namespace game {

// Without an `up` picture, a texture of 50 by 50 takes its place, so the button still has a size.
StatesButton::StatesButton(DisplayObject* container, Ref<Texture> up, Ref<Texture> over, Ref<Texture> down)
    : BaseControl(container), _hintContainer(make<HintContainer>()), _up(make<Image>(up ? up : makeTexture(50, 50, 0))),
      _over(make<Image>(over)), _down(make<Image>(down)) {}

StatesButton::~StatesButton() = default;

void StatesButton::initialize() {
    Sprite& node = *getParent();
    // The old contents must go before the hint container is added, or it would be removed with
    // them.
    node.removeAll(true);
    node.setHandCursor(true);
    for (const Ref<Image>& picture : {_up, _over, _down})
        _hintContainer->add(picture);
    showOnly(_up);
    node.add(_hintContainer);
    node.on(TouchEvent::TOUCH, this, &StatesButton::onTouch);
}

void StatesButton::destroy() {
    offAll();
    _hintContainer->removeAll(true);
    // The parent may already be gone by now.
    if (getParent())
        getParent()->off(TouchEvent::TOUCH, this, &StatesButton::onTouch);
}

void StatesButton::setSelected(bool selected) {
    // The order of the tests matters: a button that is no toggle returns before _isSelected is
    // written. Setting the present value again raises nothing.
    if (!_isToggle || std::exchange(_isSelected, selected) == selected)
        return;
    showOnly(selected ? _down : _up);
    // Raised last, so a listener already finds the new selection and picture.
    raise(UIControlEvent::CHANGE, data);
}

void StatesButton::setToggle(bool toggle) {
    if (std::exchange(_isToggle, toggle) != toggle)
        showOnly(_up);
}

void StatesButton::updateHintData(std::string text, double width, double size, double scale) {
    _hintContainer->updateHintData(std::move(text), width, size, scale);
}

// Compares by address, so the argument has to be one of the three pictures.
void StatesButton::showOnly(const Image* picture) {
    for (const Ref<Image>& state : {_up, _over, _down})
        state->setVisible(state == picture);
}

void StatesButton::onTouch(TouchEvent& event) {
    const Touch* finger = event.touch(getParent());
    if (!finger)
        return;
    if (finger->phase == TouchPhase::Began) {
        if (!_isToggle)
            showOnly(_down);
        raise(UIControlEvent::BUTTON_DOWN);
    } else if (finger->phase == TouchPhase::Ended) {
        // On a toggle, CHANGE comes before BUTTON_CLICKED, so a click listener sees the new
        // selection.
        _isToggle ? setSelected(!_isSelected) : showOnly(_up);
        raise(UIControlEvent::BUTTON_CLICKED, data);
    } else if (finger->phase == TouchPhase::Hover && !_isToggle && _over->texture()) {
        // A toggle keeps the picture of its selection under the pointer, and a button without an
        // `over` texture keeps the one it has.
        showOnly(_over);
    }
}

} // namespace game
