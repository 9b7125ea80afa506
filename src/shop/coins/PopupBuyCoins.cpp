#include "shop/coins/PopupBuyCoins.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/BodyEvent.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "device/VideoOfferManager.h"
#include "engine/base/Callback.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/actions/ActionsCoins.h"
#include "player/catalog/SeedPacksList.h"
#include "server/Connection.h"
#include "state/Dispatchers.h"
#include "ui/root/PopupConnection.h"
#include "widgets/dialog/MessageCard.h"

#include <algorithm>

namespace game {
namespace {

std::string productOf(const CoinPack& pack) {
    return Connection::PREFIX_ORDER_COINS_PACK + pack.id;
}

/// "Watch a video: +3 coins"
std::string withCoins(std::string_view token, int coins) {
    return LangManager::get(token, coins, LangManager::getPluralFormByKey(coins, "coins_plural"));
}

void rewardVideo(int coins, const Callback<>& onNoticeRead) {
    Connection::sendAddCoins(coins);
    const std::string word = LangManager::getPluralFormByKey(coins, "coins_plural");
    MessageCard::show({.title = LangManager::get("offer_title"),
                       .headline = LangManager::joined(concat("+", coins), word),
                       .text = withCoins("offer_desc", coins),
                       .yes = LangManager::get("continue_btn")},
                      [onNoticeRead](bool) { onNoticeRead(); });
}

} // namespace

PopupBuyCoins::PopupBuyCoins() : DialogOf({.pack = DialogPacks::SHOPS, .node = "PopupBuyHardCurrencyV"}) {}

// Opening

void PopupBuyCoins::onData() {
    if (!hasData())
        Log::w(LOG_CH, "No Params Provided");
}

void PopupBuyCoins::load() {
    _packs = SeedPacksList::getList();
    _packs.empty() ? giveUp("Error Load Prices List") : DialogOf::load();
}

void PopupBuyCoins::onLoadComplete() {
    _videoOfferReward = TesselAssets::instance().getConfig("video")["PopupBuyHardCurrency"]["coins_reward"].toInt();
    std::vector<std::string> products;
    for (const CoinPack* pack : _packs)
        products.push_back(productOf(*pack));
    InAppPurchaseManger::getProductsPrice(products, std::bind_front(&PopupBuyCoins::onPackPriceReady, this), this);
}

void PopupBuyCoins::onPackPriceReady(const InAppPurchaseManger::Products& products) {
    if (disposing())
        return;
    if (!products || products->empty())
        return giveUp("Error Coins Prices Unavailable");

    bool hasCurrency = false;
    for (CoinPack* pack : _packs) {
        const auto product = std::ranges::find(*products, productOf(*pack), &BillingProduct::itemID);
        if (product == products->end())
            continue;
        pack->price = product->price;
        if (!std::exchange(hasCurrency, true))
            _currency = StorePrice::of(*product).currency;
    }
    DialogOf::onLoadComplete();
}

void PopupBuyCoins::giveUp(const char* reason) {
    Log::e(LOG_CH, reason);
    hide();
    PopupConnection::show(false);
}

void PopupBuyCoins::onConstructComplete() {
    closeButton();
    setToken("tfTitle", "buy_coin_title");
    initVideoOffer();
    _rows.emplace(*this, SeedPacksList::getList(), _currency, [this](const CoinPack& pack) { onPayClick(pack); });
    ActionsCoins::dispatcher().on(ActionsCoins::CHANGE, this, [this] { _rows->fill(); });
    GLOBAL_DISPATCHER().on(BodyEvent::COINS_ACTION_COMPLETE, this, [this] { _rows->fill(); });
    EventManager::add(GameEvent::GAME_COINS_CHANGED, this, &PopupBuyCoins::onUserCoinsChange);
    Stat::buyCurrencyWindowOpen();
    DialogOf::onConstructComplete();
}

void PopupBuyCoins::onShowComplete() {
    DialogOf::onShowComplete();
    if (_isCoinCheckDue)
        onUserCoinsChange();
}

// Money

void PopupBuyCoins::onPayClick(const CoinPack& pack) {
    playClick();
    Stat::buyCurrencyWindowClick();
    if (_store.purchasing())
        return Log::i(LOG_CH, "Already Purchasing");

    const std::optional<CoinAction> action = ActionsCoins::getAction(pack.id);
    const Value extras = Value::object({{"coins", pack.count}, {"action", action ? action->toValue() : nullptr}});
    _store.buy({productOf(pack), {pack.price, _currency}, "popup_buy_coins", extras}, [this] { onPaymentComplete(); });
}

void PopupBuyCoins::onPaymentComplete() {
    _purchased = true;
    onUserCoinsChange();
}

void PopupBuyCoins::onUserCoinsChange() {
    if (disposing())
        return;
    _isCoinCheckDue = !showComplete() || isBusy();
    if (_isCoinCheckDue)
        return;
    const int needCoins = data().needCoins;
    if (needCoins == 0 || !player().canBuy(needCoins)) {
        updateVideoOffer(); // a purchase has made a payer of the player
        return Log::i(LOG_CH, "Coins", player().coins(), "Need", needCoins);
    }
    // This turn may still be taking over the reply that tells of the coins. What the opener buys with them is unknown
    // to that, and would be lost.
    const auto leave = [this] {
        if (!disposing())
            hide();
    };
    after(0, leave, this);
}

// The video

void PopupBuyCoins::initVideoOffer() {
    if (_videoOfferReward > 0) {
        setText("txtFreeVideoCoins", withCoins("offer_coin", _videoOfferReward));
        button(
            "btnFreeVideoCoins", [this] { onVideoOfferClick(); }, Click::Silent);
        VideoOfferManager::addChangeListener(*this, [this] { updateVideoOffer(); });
    } else {
        Log::w(LOG_CH, "Disable Video Offer Reward Undefined");
    }
    updateVideoOffer();
}

bool PopupBuyCoins::offersVideo() const {
    return _videoOfferReward > 0 && player().is_paid == User::UNPAID && VideoOfferManager::isVideoOfferAvailable();
}

void PopupBuyCoins::updateVideoOffer() {
    showNode("btnFreeVideoCoins", offersVideo());
    showNode("txtFreeVideoCoins", offersVideo());
}

void PopupBuyCoins::onVideoOfferClick() {
    if (isBusy())
        return;
    if (!offersVideo()) {
        PopupConnection::show(false);
        return updateVideoOffer();
    }
    setBusy(true);
    const Callback<> onEnded([this] { onVideoEnded(); }, this);
    const auto onFailed = [onEnded](const std::string& reason) {
        VideoOfferManager::showFailure(reason);
        onEnded();
    };
    // No owner: the coins are earned, whatever has become of the dialog.
    VideoOfferManager::showVideoOffer().then([coins = _videoOfferReward, onEnded] { rewardVideo(coins, onEnded); },
                                             onFailed);
}

/// With its notice. Had the shop closed before, a level's clock would have run behind that.
void PopupBuyCoins::onVideoEnded() {
    setBusy(false);
    updateVideoOffer();
    if (_isCoinCheckDue)
        onUserCoinsChange();
}

// Closing

void PopupBuyCoins::onClose() {
    playClick();
    hide();
}

void PopupBuyCoins::hide() {
    if (released() || std::exchange(_hasHandedBack, true))
        return;
    const Ref<PopupBuyCoins> held = this;
    const BuyCoinsData& opener = data();
    if (opener.dialog)
        DialogManager::showDialog(opener.dialog);
    if (_purchased && opener.buyCallback)
        guarded(opener.buyCallback);
    if (opener.closeCallback)
        guarded(opener.closeCallback);
    DialogOf::hide();
}

void PopupBuyCoins::onDispose() {
    _rows.reset();
}

} // namespace game
