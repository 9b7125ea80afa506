// The dialogs that tell how a level ended.
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserLevels.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

namespace {

// The score and the stars are those of a finished game: 134 is also the score in the requests that
// use this, so save and dialog agree.
void winWithThreeStars(int level) {
    Showroom::copyLevel(level);
    Showroom::joinFriends(level);
    UserLevels::addLevelWin(level, 134, 3);
}

// Wins the level just before the tutorial's with the 104 points that the request shows, and sets
// the old level one higher, to the tutorial's own.
void comeToMapTutorial() {
    Showroom::copyLevel(TutorialState::LEVEL_MAP_TUTOR - 1);
    UserLevels::addLevelWin(TutorialState::LEVEL_MAP_TUTOR - 1, 104, 1);
    screenState().oldLvl = TutorialState::LEVEL_MAP_TUTOR;
    player().map_tutorial = true;
}

// Friends are joined for 1018, the level that both requests using this name.
void joinFriendsAsVip() {
    Showroom::joinFriends(1018);
    Showroom::giveVip();
}

} // namespace

// The level in a request and the one its preparation sets up must stay the same, as 1018 with 1018
// and 10002 with 10002. The two booster samples share a dialog, so the second carries a state.
Samples resultSamples() {
    return {
        {Dialogs::PopupLevelWin({.level = 1012, .score = 134})},
        {Dialogs::PopupLevelWin({.level = 1018, .score = 134}), "friends", [] { winWithThreeStars(1018); }},
        {Dialogs::PopupLevelWin({.level = 6, .score = 104}), "before the tutorial", comeToMapTutorial},
        {Dialogs::PopupLevelWinBoss({.level = 1015, .score = 112})},
        {Dialogs::PopupMineWin({.level = 10002, .score = 134}), "", [] { winWithThreeStars(10002); }},
        {Dialogs::PopupWinBooster({.boosters = {ShopListItems::BOOSTER_FIREBALL}})},
        {Dialogs::PopupWinBooster({.boosters = {ShopListItems::BOOSTER_THUNDER}}), "lightning"},
        {Dialogs::PopupBeatRecord({1018, 150, {{"Anna", 148000}, {"Maximilian", 131000}}}), "", joinFriendsAsVip},
        {Dialogs::PopupBeatFriendProgress({1018, "Anna"}), "", joinFriendsAsVip},
    };
}

} // namespace game
