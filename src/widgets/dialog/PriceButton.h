#pragma once

#include "ui/controls/Button.h"

namespace game {

class Booster;

/// A button that shows what an item costs in coins. It never charges more than it shows: when the price has risen since
/// (a sale has ended), a tap only shows the new one.
class PriceButton : public Button {
public:
    /// Without an item it keeps the layout's label, and a tap does nothing.
    PriceButton(Sprite& node, const Booster* item, ClickCallback onBuy);
    ~PriceButton() override;

    /// Disables it and shows its padlock, or the reverse.
    void setLocked(bool locked);
    void onClick() override;

protected:
    void initialize() override;

private:
    void showPrice();

    Ref<const Booster> _item;
    int _shownPrice = 0;
};

} // namespace game
