#include "shop/offers/PopupStarterPack.h"

#include "analytics/KeltoStatWrapper.h"
#include "core/log/Log.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "state/ScreenState.h"
#include "ui/root/BackLoading.h"

namespace game {
namespace {

struct Good {
    const char* key; ///< in the pack
    const char* count;
    const char* icon;
};

constexpr Good GOODS[] = {
    {"17", "tfCountFire", "booster_icon_fire"},
    {"19", "tfCountFrost", "booster_icon_frost"},
    {"20", "tfCountThunder", "booster_icon_light"},
    {"coins", "tfCountCoins", nullptr},
};

} // namespace

bool PopupStarterPack::isOnOffer() const {
    return !UserBoosters::hasBooster(ShopListItems::STARTER_PACK_2_ID);
}

void PopupStarterPack::load() {
    const Booster* pack = ShopListItems::getBoosterById(ShopListItems::STARTER_PACK_2_ID);
    if (!pack) {
        Log::w(LOG_CH, "Abort Load No Booster Pack Found");
        return hide();
    }
    _contents = pack->boosters_pack();
    offer(Connection::PREFIX_STARTER_PACK, pack->priceReal(), pack->getOldPrice());
    DialogOf::load();
}

void PopupStarterPack::onConstructComplete() {
    closeButton();
    setToken("tfTitle", "starter_pack_offer");
    for (const auto& [key, count, icon] : GOODS) {
        if (!_contents.has(key))
            continue;
        setText(count, concat("x", _contents[key].toInt()));
        if (icon)
            showNode(icon);
    }

    const Ref<Button> buy = labelButton("ButtonBuy", {}, [this] { onBuyClick(); });
    buy->setText(price().amountText());
    buy->setText("tfCurr", price().currency);

    UserBoosters::inst().on(UserBoosters::CHANGE, this, [this] { closeIfSold(); });
    DialogOf::onConstructComplete();
}

void PopupStarterPack::onShowComplete() {
    DialogOf::onShowComplete();
    if (!data().isFromButtonClick)
        KeltoStatWrapper::trackCustom(KeltoStat::BUY_STARTERPACK, KeltoStat::SHOW_POPUP_STARTERPACK,
                                      KeltoStatWrapper::NONE, KeltoStatWrapper::NONE, player().network_id);
    if (screenState().isGame() && !disposing())
        hide();
}

void PopupStarterPack::onBuyClick() {
    // The store also knows of a purchase that an earlier opening began.
    if (_store.purchasing() || InAppPurchaseManger::isPurchasing())
        return Log::i(LOG_CH, "Another Purchase In Progress");
    _store.buy(
        {product(), price(), "popup_buy_coins", Value::object({{"boosters", _contents}})}, [this] { hide(); },
        [this](const std::string&) { closeIfSold(); });
}

void PopupStarterPack::hide() {
    if (!released())
        BackLoading::removeSpinner();
    DialogOf::hide();
}

} // namespace game
