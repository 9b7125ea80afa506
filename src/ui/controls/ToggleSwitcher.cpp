/*
 * Keeps a group of toggle buttons exclusive: a click or a call by index goes through the same
 * selection step, and only the event sent afterwards differs.
 */
#include "ui/controls/ToggleSwitcher.h"

namespace game {

void ToggleSwitcher::addToggleButton(Ref<StatesButton> button, std::any data) {
    button->setName("toggle_" + std::to_string(_buttons.size()));
    button->data = std::move(data);
    button->setToggle(true);
    // The handler takes the button from the event's target, so one handler serves the whole row.
    button->on(UIControlEvent::BUTTON_CLICKED, this, &ToggleSwitcher::onClicked);
    _buttons.push_back(std::move(button));
}

void ToggleSwitcher::destroy() {
    removeAll();
    _selectedItem.reset();
    dispose();
}

void ToggleSwitcher::setSelectedIndex(int index) {
    if (index < 0 || index >= std::ssize(_buttons))
        return;
    select(*_buttons[index]);
    emit(TOGGLE_CHANGE, _selectedItem);
}

void ToggleSwitcher::onClicked(Event& event) {
    select(static_cast<StatesButton&>(*event.target));
    emit(TOGGLE_SELECTED, _selectedItem);
}

void ToggleSwitcher::select(StatesButton& button) {
    button.setSelected(true);
    for (int index = 0; index < std::ssize(_buttons); ++index) {
        // Buttons are compared by identity, so two tabs with equal data stay distinct.
        if (_buttons[index] != &button) {
            _buttons[index]->setSelected(false);
        } else {
            _selectedIndex = index;
            _selectedItem = button.data;
        }
    }
}

} // namespace game
