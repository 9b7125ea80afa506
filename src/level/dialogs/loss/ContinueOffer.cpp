/*
 * Holds a level at the brink of loss until the player pays to go on or gives up. Every answer asks
 * again for the running game, because it may have ended or been replaced while the dialog stood.
 * Derived dialogs build their layout around the paid offer and decide what a purchase grants. The
 * coin count follows the game's event, so a top-up shows without reopening the dialog.
 */
#include "level/dialogs/loss/ContinueOffer.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "shell/CrossPromo.h"
#include "ui/dialogs/DialogContainer.h"
#include "widgets/dialog/PriceButton.h"

namespace game {
namespace {

// Serves both as the name of the panel and as the prefix of the paths to its children.
const std::string COINS_PANEL = "PnaelCoinsPopup";

} // namespace

ContinueOffer::ContinueOffer(std::string node, std::string logChannel, std::string statSource)
    : DialogOf({.pack = DialogPacks::PREFAIL, .node = std::move(node)}), _logChannel(std::move(logChannel)),
      _statSource(std::move(statSource)) {}

// The running game must be the very one the offer was made for, still in its losing state and not
// over. A new game started meanwhile fails the comparison, so an old offer cannot touch it.
FruitGame* ContinueOffer::game() {
    FruitGame* running = FruitGame::instance();
    return running && running == data().game.get() && running->loseCondition() && !running->isOver() ? running
                                                                                                     : nullptr;
}

void ContinueOffer::onData() {
    if (game())
        return game()->setGameLose(true);
    // With no game to continue there is nothing to offer, so the dialog takes itself away.
    Log::w(_logChannel, "No Game Info Provided In Data");
    DialogManager::hideDialog(this, true);
}

void ContinueOffer::offerForCoins(int itemId) {
    closeButton();
    _booster = ShopListItems::getBoosterById(itemId);
    const auto price = lockable(priceButton("Btn5Green", _booster, [this] { buy(); }));
    // The button is built even when the item is missing: it shows 0, and buy() stops at the same
    // null pointer.
    if (!_booster) {
        Log::e(_logChannel, "No Booster Found", itemId);
        price->setText("0");
    }
    lockable(button(COINS_PANEL + ".BtnAdd", [this] { addCoins(); }));
    // The level's own panel lies in the same place, under the dark sheet: this one lights up there, and does not slide.
    showNode(COINS_PANEL, false);
    on(DialogContainer::START_HIDING, this, [this] { showNode(COINS_PANEL, false); });
    EventManager::add(GameEvent::GAME_COINS_CHANGED, this, &ContinueOffer::showCoins);
    // The event tells only of changes, so the first count is set by hand.
    showCoins();
}

void ContinueOffer::showCoins() {
    setText(COINS_PANEL + ".tfCount", std::to_string(player().coins()));
}

void ContinueOffer::onShowComplete() {
    showNode(COINS_PANEL);
    DialogOf::onShowComplete();
    // A purchase broken off earlier, noted in the data, is taken up only once the dialog is fully
    // shown.
    resumePurchase(data().autoBuy, [this](int) { buy(); });
}

void ContinueOffer::buy() {
    if (!_booster)
        return Log::w(_logChannel, "Abort Buy Continuation No Booster Defined");
    // Checked before paying, so no coins go to a level that can no longer continue.
    if (!game())
        return hide();
    buyForCoins(*_booster, data().autoBuy, _statSource, [this] { onBought(); });
}

void ContinueOffer::addCoins() {
    Log::i(_logChannel, "Show Buy Coins Dialog");
    enableBtnDialog(false);
    detourForCoins(0);
}

void ContinueOffer::goOn(Continuation::Gift gift) {
    if (game())
        Continuation::goOn(*game(), gift);
    // Hides even when the game is gone; only the gift is skipped then.
    hide();
}

// Does not hide; the caller does that.
void ContinueOffer::giveUp() {
    if (!game())
        return;
    Continuation::giveUp(*game());
    CrossPromo::instance().registerEvent(CrossPromo::EVENT_SHOW_PREFAIL);
}

} // namespace game
