#include "shop/boosters/PopupSaleShop.h"

#include "analytics/KeltoStat.h"
#include "core/log/Log.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/ShopListItems.h"
#include "widgets/dialog/PriceButton.h"

namespace game {
namespace {

constexpr double ICON_SCALE = 1.5; ///< it is drawn for a row of the shop

} // namespace

PopupSaleShop::PopupSaleShop() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupSaleShop"}) {}

void PopupSaleShop::onData() {
    _booster = ShopListItems::getBoosterById(data().booster);
    // An action reaches its booster only when it is asked for.
    ActionsBoosters::getAction(data().booster);
}

void PopupSaleShop::onConstructComplete() {
    if (!_booster)
        return hide();
    closeButton();
    hideNodes({"BtnBuy", "tfDiscription"});
    priceButton("BtnBuyCoins", _booster, [this] { onBuyItem(); });
    setToken("tfTitle", "action_text");
    setText("tfCountCoins", concat("x", _booster->getCount()));
    const auto icon = make<Image>(_booster->iconTexture());
    icon->setScale(ICON_SCALE);
    putPicture("ContainerImage", icon);
    setText("ImageSale.txt", concat("-", _booster->sale(), "%"));
    setText("tfPrice", concat(_booster->price()));
    ActionsBoosters::dispatcher().on(ActionsBoosters::CHANGE, this, &PopupSaleShop::onActionBoostersHandler);
    DialogOf::onConstructComplete();
}

void PopupSaleShop::onShowComplete() {
    DialogOf::onShowComplete();
    if (!ActionsBoosters::getAction(_booster->id())) {
        Log::add("no _booster && _saleData");
        return hide();
    }
    resumePurchase(data().autoBuy, [this](int) { onBuyItem(); });
}

void PopupSaleShop::onActionBoostersHandler() {
    if (!ActionsBoosters::getAction(_booster->id()))
        leave();
}

void PopupSaleShop::onBuyItem() {
    buyForCoins(*_booster, data().autoBuy, KeltoStat::PAY_FROM_ACTION, [this] { leave(); });
}

void PopupSaleShop::onClose() {
    playClick();
    hide();
}

/// Not while it slides: the last purchase of an action also ends that, and the end of the slide in looks for itself.
void PopupSaleShop::leave() {
    if (dialogActive)
        hide();
}

} // namespace game
