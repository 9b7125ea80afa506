/*
 * Chooses and opens the offer to continue a level, and decides whether a friend request or a video
 * may pay for it. Each way is open when none of its obstacles stands. Using either one raises a
 * count on the level that both check, so they draw on one common allowance, and also marks the
 * game itself.
 */
#include "level/dialogs/loss/PopupPrefailManager.h"

#include "core/log/Log.h"
#include "device/VideoOfferManager.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "rules/LevelParams.h"
#include "ui/dialogs/DialogManager.h"

#include <algorithm>

namespace game {

namespace {

struct Obstacle {
    bool stands;
    const char* reason;
};

// Only the first standing obstacle is logged, so their order decides the reason given: a paying
// player who has already asked a friend is logged as "Friend Already Asked". The list is built
// before the call, so every condition is evaluated even if the first one stands.
bool isFreeOf(const char* way, std::initializer_list<Obstacle> obstacles) {
    const auto first = std::ranges::find(obstacles, true, &Obstacle::stands);
    if (first != obstacles.end())
        Log::i("[PopupPrefailManager]", way, "Unavailable", first->reason);
    return first == obstacles.end();
}

Obstacle paying() {
    return {player().is_paid != User::UNPAID, "Player Is Paying"};
}

// The limit itself is already enough: with 3 days, a player on day 2 is held back and one on day 3
// is not.
Obstacle newerThan(int days) {
    return {player().dayAfterRegister() < days, "Too Few Days After Register"};
}

Obstacle hadFreeContinuation(const FruitGame& game) {
    return {game.levelParams()->prefailFreeGetCount >= PopupPrefailManager::VIDEO_FRIENDS_MAX_SHOW,
            "Free Continuation Used"};
}

} // namespace

DialogKey<PrefailData> PopupPrefailManager::offerOf(const FruitGame& game) {
    return game.isBossGame() ? Dialogs::PopupPrefailBoss : Dialogs::PopupPrefailMobile;
}

void PopupPrefailManager::showPopup(FruitGame& game, bool fromBomb) {
    // The clock stops before the dialog opens, so no level time runs out while the player decides.
    game.stopTimer();
    DialogManager::showDialog(offerOf(game)({.game = &game, .fromBomb = fromBomb}));
}

bool PopupPrefailManager::getRequestAvailable(const FruitGame& game) {
    return isFreeOf("Request", {{game.isAskedFriend, "Friend Already Asked"},
                                newerThan(REQUEST_FRIEND_START_DAY),
                                paying(),
                                hadFreeContinuation(game)});
}

bool PopupPrefailManager::getVideoAvailable(const FruitGame& game) {
    return isFreeOf("Video", {{game.videoShown, "Video Already Shown"},
                              {!VideoOfferManager::isVideoOfferAvailable(), "No Provider"},
                              paying(),
                              newerThan(VIDEO_OFFER_START_DAY),
                              hadFreeContinuation(game)});
}

// Call it once per use, since each call takes one from the allowance shared with the video.
void PopupPrefailManager::setRequestFriendUsed(FruitGame& game) {
    ++game.levelParams()->prefailFreeGetCount;
    game.isAskedFriend = true;
}

void PopupPrefailManager::setVideoOfferUsed(FruitGame& game) {
    ++game.levelParams()->prefailFreeGetCount;
    game.videoShown = true;
}

} // namespace game
