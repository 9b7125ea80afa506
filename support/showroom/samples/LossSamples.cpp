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

constexpr int MOVES_LEVEL = 1007, CLOCK_LEVEL = 1009, BOSS_LEVEL = 1015, BOMB_LEVEL = 1085;
constexpr int DAY_SECONDS = 24 * 60 * 60;

void haveVideo() {
    services().script(parseJson(R"({"video.available": [{"ok": true}]})"));
    VideoOfferManager::registerProvider({VideoProvider::VUNGLE});
}

void haveFriendAndVideo() {
    Showroom::joinFriends(MOVES_LEVEL);
    FriendsManager::instance().addFriend(make<SocApiUser>());
    haveVideo();
}

/// Over that level, for a player who has been here so many days.
Sample offer(
    std::string state, int level, bool fromBomb, int days, std::function<void()> arrange = [] {}) {
    const DialogRequest request =
        (level == BOSS_LEVEL ? Dialogs::PopupPrefailBoss : Dialogs::PopupPrefailMobile)({.fromBomb = fromBomb});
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
        offer("coins only", MOVES_LEVEL, false, 0),
        offer("all three", MOVES_LEVEL, false, 9, haveFriendAndVideo),
        offer("time and login", CLOCK_LEVEL, false, 9),
        offer("moves and bombs", BOMB_LEVEL, false, 0),
        offer("bomb and video", BOMB_LEVEL, true, 3, haveVideo),
        offer("", BOSS_LEVEL, false, 0),
        {Dialogs::PopupNoMoves({.id = MOVES_LEVEL})},
        {Dialogs::PopupNoMovesBoss({.id = BOSS_LEVEL})},
        {Dialogs::PopupLevelLoss({.id = MOVES_LEVEL})},
        {Dialogs::PopupLevelLoss({.id = MOVES_LEVEL}), "friends", [] { Showroom::joinFriends(MOVES_LEVEL); }},
        {Dialogs::PopupLevelLossBoss({.id = BOSS_LEVEL})},
        {Dialogs::PopupLevelLossBoss({.id = BOSS_LEVEL}), "vip and friends",
         [] {
             Showroom::joinFriends(BOSS_LEVEL);
             Showroom::giveVip();
         }},
    };
}

} // namespace game
