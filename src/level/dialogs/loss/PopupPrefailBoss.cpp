/*
 * Lays out the single paid offer on a boss level and carries out its answer. The shared base
 * checks the game and takes the coins; a purchase comes back here to be counted and to let the
 * level go on, while closing gives up.
 */
#include "level/dialogs/loss/PopupPrefailBoss.h"

#include "analytics/Stat.h"
#include "player/catalog/ShopListItems.h"

#include <cmath>

namespace game {

PopupPrefailBoss::PopupPrefailBoss()
    : ContinueOffer(oriented("PopupPrefailBoss"), "[PopupPrefailBoss]", Stat::FROM_POPUP_LEVEL_BOSS_PREFAIL) {}

void PopupPrefailBoss::onConstructComplete() {
    offerForCoins(ShopListItems::BOOST_MOVES);
    setToken("tfSpeech", "boss_prefail_speech_text");
    setToken("tfMovesEnded", data().fromBomb ? "bomb_end_title" : "move_end_title");
    for (const auto& [path, token] :
         {std::pair{"tfMoves", "buy_5_moves_text"}, {"txt_add", "buy_5_moves_text"}, {"tfFree", "free_text1"}})
        if (findNode(path))
            setToken(path, token);
    centerOffer();
    ContinueOffer::onConstructComplete();
}

/// The layout has room for a friend's offer under it.
void PopupPrefailBoss::centerOffer() {
    for (const char* path :
         {"BgItemPrefail2", "Icon3Moves", "Button3Green2", "tfMoves2", "FriendAvatar", "Icon15Moves"})
        if (DisplayObject* unused = findNode(path))
            unused->setVisible(false);
    // Half the panel's height, rounded down to whole units: a height of 101 moves the parts by 50.
    // The shift is added to the present position, so this may run only once per dialog.
    const double down = std::floor(node("BgItemPrefail1").height() / 2);
    for (const char* path : {"BgItemPrefail1", "Icon5Moves", "Btn5Green", "tfMoves"})
        if (DisplayObject* part = findNode(path))
            part->setY(part->y() + down);
}

void PopupPrefailBoss::onBought() {
    Stat::levelContinuePaid(Stat::FROM_POPUP_LEVEL_BOSS_PREFAIL);
    goOn(Continuation::FOR_COINS);
}

void PopupPrefailBoss::onClose() {
    DialogManager::clearQueue();
    hide();
    // Giving up follows the hiding, and the queue is emptied before both.
    giveUp();
}

} // namespace game
