#include "shop/offers/PopupSaleCoins.h"

#include "analytics/KeltoStat.h"
#include "core/log/Log.h"
#include "player/catalog/SeedPacksList.h"
#include "server/Connection.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "widgets/shop/FirstPayPromo.h"

namespace game {

PopupSaleCoins::PopupSaleCoins() : PackOffer("PopupSaleShop", "Error Sale Coins Price Unavailable") {}

PopupSaleCoins::~PopupSaleCoins() = default;

bool PopupSaleCoins::isOnOffer() const {
    return SeedPacksList::isFirstPurchase();
}

void PopupSaleCoins::onData() {
    _pack = SeedPacksList::firstPurchaseItem();
    if (!_pack)
        Log::e(LOG_CH, "Error Set Data No Pack Provided");
    if (!_pack || !isOnOffer())
        return hide();
    offer(Connection::PREFIX_ORDER_FIRST_PACK + _pack->item_id, _pack->price, _pack->old_price);
}

void PopupSaleCoins::onConstructComplete() {
    closeButton("BtnCloseViolet|BtnClose");
    setToken("tfTitle", "first_paid_text");
    setText("tfCountCoins", concat("x", _pack->count, "\r"));
    putPicture("ContainerImage", picture("coins_sale"));
    // The layout is also that of a booster's sale.
    hideNodes({"tfDiscription", "IconCoin", "BtnBuyCoins"});

    const Ref<Button> buy = labelButton("BtnBuy", {}, [this] { onBuyClick(); });
    buy->setText("tfCount", price().label());
    buy->showTopElement("IconCoin", false);
    buy->showTopElement("tfCurr", false);

    GLOBAL_DISPATCHER().on(SeedPacksList::FIRST_PURCHASE_CHANGED, this, [this] { closeIfSold(); });
    PackOffer::onConstructComplete();
}

void PopupSaleCoins::onBuyClick() {
    FirstPayPromo::track(KeltoStat::BUTT_CLICK);
    if (_store.purchasing())
        return;
    const auto onDone = [this] {
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::UPDATE_USER));
        FirstPayPromo::track(KeltoStat::ORDER_COMPLETE);
        hide();
    };
    const auto onFailed = [this](const std::string& reason) {
        Log::w(LOG_CH, "Purchase Failed", reason);
        closeIfSold();
    };
    _store.buy({product(), price(), "popup_sale", Value::object({{"coins", _pack->count}})}, onDone, onFailed);
}

void PopupSaleCoins::onClose() {
    FirstPayPromo::track(KeltoStat::ORDER_CANCEL);
    PackOffer::onClose();
}

} // namespace game
