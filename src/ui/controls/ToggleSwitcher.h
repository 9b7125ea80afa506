#pragma once

#include "ui/controls/StatesButton.h"

namespace game {

/// A row of tabs of which one at a time is selected. Both events carry that tab's data.
class ToggleSwitcher final : public Dispatcher {
public:
    /// After setSelectedIndex().
    static constexpr const char* TOGGLE_CHANGE = "ToggleSwitcher.toggleChange";
    /// After a click, also on the tab that was selected already.
    static constexpr const char* TOGGLE_SELECTED = "ToggleSwitcher.toggleSelected";

    void addToggleButton(Ref<StatesButton> button, std::any data = {});
    void removeAll() { _buttons.clear(); }
    /// It takes no more clicks and tells nobody.
    void destroy();

    /// −1 before the first selection.
    int selectedIndex() const { return _selectedIndex; }
    /// An index without a tab is ignored.
    void setSelectedIndex(int index);
    const std::any& selectedItem() const { return _selectedItem; } ///< nothing here calls it

private:
    void select(StatesButton& button);
    void onClicked(Event& event);

    std::vector<Ref<StatesButton>> _buttons;
    int _selectedIndex = -1;
    std::any _selectedItem;
};

} // namespace game
