// The offers to go on, and the dialogs of a lost level.

#include "device/VideoOfferManager.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "level/screen/ScreenGame.h"
#include "match3/play/LoseCondition.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "showroom/Company.h"
#include "showroom/OpenLevel.h"
#include "showroom/Sample.h"
#include "social/friends/FriendsManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {
namespace {

constexpr int PLAIN = 1007, TIMED = 1009, BOSS = 1015, BOMBS = 1086;
constexpr int DAY_SECONDS = 24 * 60 * 60;

void haveVideo() {
    services().script(parseJson(R"({"video.available": [{"ok": true}]})"));
    VideoOfferManager::registerProvider({VideoProvider::VUNGLE});
}

void haveFriendAndVideo() {
    Showroom::joinFriends(PLAIN);
    FriendsManager::instance().addFriend(make<SocApiUser>());
    haveVideo();
}

/// Over that level, for a player who has been here so many days.
Sample offer(
    std::string state, int level, bool fromBomb, int days, std::function<void()> arrange = [] {}) {
    const DialogRequest request =
        (level == BOSS ? Dialogs::PopupPrefailBoss : Dialogs::PopupPrefailMobile)({.fromBomb = fromBomb});
    return {request, std::move(state), [=] {
                FruitGame& game = *Showroom::openLevel(level).fruitGame();
                if (!fromBomb)
                    game.loseCondition()->setLeft(0);
                game.loseCondition()->draw();
                request.record<PrefailData>()->game = &game;
                player().register_time_sec -= days * DAY_SECONDS;
                arrange();
            }};
}

} // namespace

Samples lossSamples() {
    return {
        offer("coins only", PLAIN, false, 0),
        offer("all three", PLAIN, false, 9, haveFriendAndVideo),
        offer("time and login", TIMED, false, 9),
        offer("moves and bombs", BOMBS, false, 0),
        offer("bomb and video", BOMBS, true, 3, haveVideo),
        offer("", BOSS, false, 0),
        {Dialogs::PopupNoMoves({.id = PLAIN})},
        {Dialogs::PopupNoMovesBoss({.id = BOSS})},
        {Dialogs::PopupLevelLoss({.id = PLAIN})},
        {Dialogs::PopupLevelLoss({.id = PLAIN}), "friends", [] { Showroom::joinFriends(PLAIN); }},
        {Dialogs::PopupLevelLossBoss({.id = BOSS})},
        {Dialogs::PopupLevelLossBoss({.id = BOSS}), "vip and friends",
         [] {
             Showroom::joinFriends(BOSS);
             Showroom::giveVip();
         }},
    };
}

} // namespace game
