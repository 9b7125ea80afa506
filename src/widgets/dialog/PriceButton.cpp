#include "widgets/dialog/PriceButton.h"

#include "player/catalog/Booster.h"

namespace game {

PriceButton::PriceButton(Sprite& node, const Booster* item, ClickCallback onBuy)
    : Button(&node, {.topChildren = node.children()}, std::move(onBuy)), _item(item) {}

PriceButton::~PriceButton() = default;

void PriceButton::initialize() {
    Button::initialize();
    setLocked(false);
    if (_item)
        showPrice();
}

void PriceButton::showPrice() {
    _shownPrice = _item->chargedPrice();
    setText(std::to_string(_shownPrice));
}

void PriceButton::setLocked(bool locked) {
    setEnabled(!locked);
    showTopElement("icon_lock", locked);
}

void PriceButton::onClick() {
    if (!_item)
        return;
    const int promised = _shownPrice;
    showPrice();
    if (_shownPrice <= promised)
        Button::onClick();
}

} // namespace game
