#include "shop/lives/PopupBuyLifes.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/util/ReqSource.h"
#include "device/VideoOfferManager.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/CrossPromo.h"
#include "social/OxaSocApi.h"
#include "state/TutorialState.h"
#include "ui/controls/ConnectButton.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/root/PopupConnection.h"
#include "widgets/shop/ShopItemRenderer.h"

namespace game {
namespace {

using Finish = LivesReturn::Finish;

bool hasVideo() {
    return player().is_paid == User::UNPAID && VideoOfferManager::isVideoOfferAvailable();
}

} // namespace

PopupBuyLifes::PopupBuyLifes() : DialogOf({.pack = DialogPacks::SHOPS, .node = oriented("PopupBuyLifes")}) {}

void PopupBuyLifes::onConstructComplete() {
    closeButton();
    setToken("tfDiscription", "buy_life_text");
    setToken("txt1", "ask_life_friend_text");
    setToken("txt2", "reset_life_text");
    if (const Booster* amulet = ShopListItems::getBoosterById(ShopListItems::AMULET_OF_LIFE))
        setToken("txt3", "unlim_life_text", ShopItemRenderer::durationOf(*amulet));

    addOffer("Btn1Green_1", ShopListItems::LIFE);
    addOffer("Btn1Green_2", ShopListItems::AMULET_OF_LIFE);
    labelButton(
        "btnFreeVideoLifes", LangManager::get("offer_one_life"), [this] { onVideoOfferClick(); }, Click::Silent);
    EventManager::add(GameEvent::GAME_LIFE_CHANGED, this, &PopupBuyLifes::checkButtons);

    lockable(labelButton("BtnGreenSmall", LangManager::get("ask_btn"), [this] { onAskLivesClick(); }));
    lockable(connectButton("BtnEnterBlue", "fb_connect_btn"));
    showPlayer();
    DialogOf::onConstructComplete();
}

void PopupBuyLifes::showPlayer() {
    setText("PnaelCoinsPopup.tfCount", std::to_string(player().coins()));
    showNode("BtnGreenSmall", !OxaSocApi::isNO());
    showNode("BtnEnterBlue", OxaSocApi::isNO());
    updateVideoOffer();
    checkButtons();
}

void PopupBuyLifes::addOffer(std::string_view path, int item) {
    _offers.push_back(priceButton(path, ShopListItems::getBoosterById(item), [this, item] { buy(item); }));
}

void PopupBuyLifes::onShowComplete() {
    DialogOf::onShowComplete();
    resumePurchase(data().autoBuy, [this](int item) {
        playClick();
        buy(item);
    });
}

void PopupBuyLifes::enableBtnDialog(bool enabled) {
    DialogOf::enableBtnDialog(enabled);
    _areButtonsEnabled = enabled;
    checkButtons();
}

void PopupBuyLifes::checkButtons() {
    for (PriceButton* offer : _offers)
        _areButtonsEnabled ? offer->setLocked(player().isFullLife()) : offer->setEnabled(false);
}

// The ways to lives

void PopupBuyLifes::onAskLivesClick() {
    if (!NetworkChecker::getNetworkAvailable(true))
        return;
    if (player().life() >= player().max_life())
        return Log::i(LOG_CH, "Abort Ask Lives Already Full");
    enableBtnDialog(false);
    ReqSource::setRqSrc(ReqSource::NO_LIVES_ASK);
    detourTo(Dialogs::PopupAskLifes({.dialog = request()}));
}

void PopupBuyLifes::buy(int item) {
    const Booster* goods = ShopListItems::getBoosterById(item);
    if (!goods)
        return;
    Saves::load(); // over a level nothing else counts the lives that come back
    if (item == ShopListItems::LIFE && player().isFullLife())
        return Log::i(LOG_CH, "Abort Max Lives Already Full");
    if (tutorialState().onScreen && player().canBuy(goods->chargedPrice()))
        tutorialState().hideBigArrow();
    buyForCoins(*goods, data().autoBuy, "popup_buy_lifes", [this] { finish(Finish::GotLives); });
}

void PopupBuyLifes::updateVideoOffer() {
    showNode("btnFreeVideoLifes", player().life() == 0 && hasVideo());
}

void PopupBuyLifes::onVideoOfferClick() {
    if (isBusy())
        return;
    if (!hasVideo()) {
        PopupConnection::show(false);
        return updateVideoOffer();
    }
    setBusy(true);
    enableBtnDialog(false);
    const Promise<> watched = VideoOfferManager::showVideoOffer();
    // No owner: the life is earned, whatever has become of the dialog.
    watched.then([] { Connection::addLives(1); }, VideoOfferManager::showFailure);
    const auto onEnded = [this] {
        setBusy(false);
        updateVideoOffer();
    };
    watched.then(
        [this, onEnded] {
            onEnded();
            finish(Finish::GotLives);
        },
        [this, onEnded] {
            onEnded();
            enableBtnDialog(true);
        },
        this);
}

void PopupBuyLifes::onChangedHandler() {
    const DialogRequest opener = data().opener;
    // A map that was rebuilt for the new network may have closed it already.
    if (disposing())
        return;
    DialogOf::onChangedHandler();
    LivesReturn::leaveLostLevel(opener);
}

// Closing

void PopupBuyLifes::onClose() {
    playClick();
    finish(Finish::Closed);
    CrossPromo::instance().registerEvent(CrossPromo::EVENT_SHOW_BUYLIFES);
}

void PopupBuyLifes::finish(Finish how) {
    const DialogRequest opener = data().opener;
    hide();
    LivesReturn::reciprocation(opener, how);
}

} // namespace game
