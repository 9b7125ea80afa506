#pragma once

#include "ui/controls/BaseControl.h"

namespace eng {
class TextField;
}

namespace game {

class Button;

/// The player's coins, with the button that opens the coin shop. It follows the player by itself; a burst of changes
/// is shown as one, two seconds after the first.
class CoinsPanel : public BaseControl {
public:
    static constexpr double REFRESH_DELAY_MS = 2000;

    /// The badge, which only the maps have, is shown while a coin pack has extra coins.
    explicit CoinsPanel(DisplayObject* view, DisplayObject* badge = nullptr);
    ~CoinsPanel() override;

    int coins() const { return _coins; }
    void setCoins(int coins);
    /// In a level only while the board waits for a move.
    void addButtonClick();
    /// Looks again whether the badge is due.
    void updatePanel();
    void setTouch(bool touch) override;

private:
    void initialize() override;
    void destroy() override;
    void showTexts();
    void followPlayer();

    Ref<DisplayObject> _badge;
    Ref<TextField> _count;
    Ref<Button> _addButton;
    Ref<Object> _listening = make<Object>(); ///< owns its subscriptions and its timer
    int _coins = 0;
    int _refresh = 0; ///< the timer
};

} // namespace game
