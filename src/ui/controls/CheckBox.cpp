#include "ui/controls/CheckBox.h"

#include "core/log/Log.h"
#include "engine/input/TouchEvent.h"

namespace game {

namespace {

Ref<Image> pictureOf(Ref<Texture> texture) {
    return make<Image>(texture ? texture : makeTexture(50, 50, 0));
}

} // namespace

CheckBox::CheckBox(DisplayObject* container, Ref<Texture> offTexture, Ref<Texture> onTexture)
    : BaseControl(container), _off(pictureOf(offTexture)), _on(pictureOf(onTexture)) {
    if (!onTexture)
        Log::w("[CheckBox] selected state is null");
}

void CheckBox::initialize() {
    Sprite& node = *getParent();
    node.removeAll();
    node.setHandCursor(true);
    node.add(_off);
    node.add(_on);
    updateToggle();
    node.on(TouchEvent::TOUCH, this, &CheckBox::onTouch);
}

void CheckBox::destroy() {
    _off->dispose();
    _on->dispose();
    if (getParent())
        getParent()->off(TouchEvent::TOUCH, this, &CheckBox::onTouch);
}

void CheckBox::setSelected(bool selected) {
    if (std::exchange(_isSelected, selected) != selected)
        updateToggle();
}

void CheckBox::updateToggle() {
    _off->setVisible(!_isSelected);
    _on->setVisible(_isSelected);
}

void CheckBox::onTouch(TouchEvent& event) {
    if (!event.touch(getParent(), TouchPhase::Ended))
        return;
    if (_isToggle)
        setSelected(!_isSelected);
    raise(UIControlEvent::BUTTON_CLICKED, data);
}

} // namespace game
