// The dialogs that tell how a level ended.
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserLevels.h"
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "social/friends/FriendsManager.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

namespace {

constexpr int SCORE = 134;
constexpr int RECORD = 150;

void winAmongFriends(int level, int score) {
    Showroom::joinFriends(level);
    FriendsManager::instance().addTopScore(level, Showroom::ME, score);
}

void winWithThreeStars(int level) {
    Showroom::copyLevel(level);
    winAmongFriends(level, SCORE);
    UserLevels::addLevelWin(level, SCORE, 3);
}

void comeToMapTutorial() {
    Showroom::copyLevel(TutorialState::LEVEL_MAP_TUTOR - 1);
    UserLevels::addLevelWin(TutorialState::LEVEL_MAP_TUTOR - 1, 104, 1);
    screenState().oldLvl = TutorialState::LEVEL_MAP_TUTOR;
    player().map_tutorial = true;
}

void beatFriendsAsVip() {
    winAmongFriends(1018, RECORD);
    Showroom::giveVip();
}

} // namespace

Samples resultSamples() {
    return {
        {Dialogs::PopupLevelWin({.level = 1012, .score = SCORE})},
        {Dialogs::PopupLevelWin({.level = 1018, .score = SCORE}), "friends", [] { winWithThreeStars(1018); }},
        {Dialogs::PopupLevelWin({.level = 6, .score = 104}), "before the tutorial", comeToMapTutorial},
        {Dialogs::PopupLevelWinBoss({.level = 1015, .score = 112})},
        {Dialogs::PopupMineWin({.level = 10002, .score = SCORE}), "", [] { winWithThreeStars(10002); }},
        {Dialogs::PopupWinBooster({.boosters = {ShopListItems::BOOSTER_FIREBALL}})},
        {Dialogs::PopupWinBooster({.boosters = {ShopListItems::BOOSTER_THUNDER}}), "lightning"},
        {Dialogs::PopupBeatRecord({1018, RECORD, {{"Anna", 148000}, {"Maximilian", 131000}}}), "", beatFriendsAsVip},
        {Dialogs::PopupBeatFriendProgress({1018, "Anna"}), "", beatFriendsAsVip},
    };
}

} // namespace game
