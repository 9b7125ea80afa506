/*
 * Shows one of two children, depending on whether it is selected. Both are moved into a hint
 * container added to the given container, and this carrier is what the base treats as the button's
 * own node.
 */
#include "ui/controls/ToggleButton.h"

#include "ui/hint/HintContainer.h"

namespace game {

namespace {

/// None for what is no container, which the base refuses.
Sprite* addCarrierTo(DisplayObject* container) {
    if (!container || !container->asSprite())
        return nullptr;
    const auto carrier = make<HintContainer>();
    container->asSprite()->add(carrier);
    return carrier;
}

} // namespace

// The base is set up before the members, so it refuses an unsuitable container before the lookups
// of the two children use it. A child that is not found stays null and is skipped later.
ToggleButton::ToggleButton(DisplayObject* container, std::string_view upChildName, std::string_view downChildName,
                           ClickCallback callback)
    : BaseButton(addCarrierTo(container), std::move(callback)), _up(container->asSprite()->find(upChildName)),
      _down(container->asSprite()->find(downChildName)) {}

void ToggleButton::initialize() {
    Sprite& carrier = *getParent();
    for (const Ref<DisplayObject>& view : {_up, _down})
        if (view)
            carrier.add(view);
    // Starts unselected, so a selection made before this is lost.
    setSelected(false);
    listenForTouches(carrier.boundsIn(&carrier));
}

void ToggleButton::invalidateState() {
    BaseButton::invalidateState();
    // Overrides the base, so that a disabled button still takes touches.
    getParent()->setTouchable(true);
}

// Only swaps the views; no event is raised and the click callback is not called.
void ToggleButton::setSelected(bool selected) {
    _isSelected = selected;
    if (_up)
        _up->setVisible(!selected);
    if (_down)
        _down->setVisible(selected);
}

void ToggleButton::updateHintData(std::string text, double width, double size, double scale) {
    // The cast holds because the parent is the carrier made in addCarrierTo; the check covers a
    // parent that is gone.
    if (auto* carrier = static_cast<HintContainer*>(getParent()))
        carrier->updateHintData(std::move(text), width, size, scale);
}

} // namespace game
