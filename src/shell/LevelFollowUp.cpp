#include "shell/LevelFollowUp.h"

#include "core/log/Log.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "shell/Prompts.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "state/PlaySeries.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

#include <map>

namespace game {
namespace {

constexpr int LEVEL_WIN_ONCE = 1;
constexpr size_t MIN_BEATEN_FRIENDS = 2;

struct Due {
    bool needPopupBeatRecord = false;
    bool needPopupBeatFriendProgress = false;
};

struct FollowUps {
    std::map<std::string_view, Due> byWinDialog;
    std::string overtakenFriend;
};

Due& dueAfter(DialogId winDialog) {
    return runState<FollowUps>().byWinDialog[winDialog.name];
}

DialogKey<LevelWinData> winDialogOf(std::string_view gameType, int level) {
    if (gameType == LevelType::GAME_TYPE_BOSS)
        return Dialogs::PopupLevelWinBoss;
    return level < LocationList::MINE_RANK ? Dialogs::PopupLevelWin : Dialogs::PopupMineWin;
}

/// A win after a struggle, at the last moment, or the third in a row.
bool isMomentToRate(int level) {
    const PlaySeries& series = playSeries();
    return (series.seriesLoss1Game >= 2 && series.numberLossGame == level) || series.seriesWins == 3 ||
           series.stepsLeftWhenWin <= 5;
}

void offerBuilding(const std::string& gameType, int level) {
    const Value building = UserCraftItems::buildingToSuggest(
        gameType == LevelType::GAME_TYPE_TIME ? CraftItemData::BONUS_TIME : CraftItemData::BONUS_MOVE);
    if (!building.isNone())
        DialogManager::showDialog(Dialogs::PopupBuildingOffer({.building = building, .level = level}));
}

} // namespace

void LevelFollowUp::beatRecordOrProgress(int level, int score) {
    const Ref<LevelParams> params = LevelParams::getLevelById(level);
    if (!params) {
        Log::add(LOG_CH, "::beatRecord - fail");
        return;
    }
    Log::add(LOG_CH, "::beatRecord", params->gameType, level, score);
    const size_t beaten = BeatenFriends::hasBeatedFriendsArr(level, score).size();
    Log::add(LOG_CH, "::beatRecord", score, beaten);

    Due& due = dueAfter(winDialogOf(params->gameType, level)) = {}; // an earlier win's dialog may never have opened
    if (player().mirel_level() >= UNLOCK_LEVEL_BEAT_DIALOGS && beaten >= MIN_BEATEN_FRIENDS) {
        Log::add(LOG_CH, "::beatRecord - success");
        due.needPopupBeatRecord = true;
    } else if (BeatenFriends::checkMyLevelProgress(level) && player().mirel_level() > UNLOCK_LEVEL_BEAT_DIALOGS) {
        const std::optional<LevelRecord> record = UserLevels::getLevelRecord(level);
        if (record && record->win_count <= LEVEL_WIN_ONCE) {
            Log::add(LOG_CH, "::beatFriendProgress - success");
            due.needPopupBeatFriendProgress = true;
        } else {
            Log::add(LOG_CH, "::beatFriendProgress - failed : win_count = " + text(record ? record->win_count : 0));
        }
    } else {
        Log::add(LOG_CH, "::beatFriendProgress - no dialog beat");
    }
}

void LevelFollowUp::levelWin(const std::string& gameType, int level, int score, bool openLocation) {
    Log::add(LOG_CH, "Level Win", gameType, level, score, openLocation);
    if (playSeries().seriesWins >= 3 && LoginOffer::isCanShow())
        LoginOffer::queue();
    if (RatePrompt::canShow() && isMomentToRate(level))
        DialogManager::showDialog(Dialogs::PopupRateApp, {.screen = MAIN_SCREEN});

    const DialogKey<LevelWinData> dialog = winDialogOf(gameType, level);
    const std::optional<LevelRecord> record = UserLevels::getLevelRecord(level);
    if (record && level >= UNLOCK_LEVEL_BEAT_DIALOGS && record->win_count == LEVEL_WIN_ONCE &&
        BeatenFriends::checkMyLevelProgress(level)) {
        Log::add(LOG_CH, "Level Win Need To Show Popup Beat Friend");
        dueAfter(dialog).needPopupBeatFriendProgress = true;
    }
    DialogManager::showDialog(dialog({.level = level, .score = score, .openLoc = openLocation}));
}

void LevelFollowUp::levelLose(const std::string& gameType, int level) {
    Log::add(LOG_CH, "::levelLose", gameType, level);
    if (Display::mainMap())
        Display::whenMapReady([=] { offerBuilding(gameType, level); });
}

void LevelFollowUp::showSocialFollowUp(DialogId winDialog, int level, int score) {
    const Due due = std::exchange(dueAfter(winDialog), {});
    if (due.needPopupBeatFriendProgress)
        DialogManager::showDialog(Dialogs::PopupBeatFriendProgress({level, BeatenFriends::overtakenFriend()}));
    else if (due.needPopupBeatRecord)
        DialogManager::showDialog(
            Dialogs::PopupBeatRecord({level, score, BeatenFriends::hasBeatedFriendsArr(level, score)}));
}

void LevelFollowUp::dropSocialFollowUp(DialogId winDialog) {
    dueAfter(winDialog) = {};
}

std::vector<BeatRecordData::Friend> BeatenFriends::hasBeatedFriendsArr(int level, int score) {
    const FriendsManager::Top* top = FriendsManager::instance().getTopScoresByLevel(level);
    const Ref<LevelParams> params = top ? LevelParams::getLevelById(level) : nullptr;
    if (!params)
        return {};
    std::vector<BeatRecordData::Friend> beaten;
    for (const TopEntry& entry : *top)
        if (entry.score < score && entry.user_id != OxaSocApi::network_user_id())
            beaten.push_back({entry.user_id, toInt32(double(entry.score) * params->scoreMultiplier())});
    if (beaten.size() < MIN_BEATEN_FRIENDS)
        beaten.clear();
    return beaten;
}

bool BeatenFriends::checkMyLevelProgress(int level) {
    const FriendsManager::List friends = FriendsManager::instance().getFriendsAtLevel(level);
    if (friends.empty())
        return false;
    runState<FollowUps>().overtakenFriend =
        friends[friends.size() > 1 ? toInt32(random() * friends.size()) : 0]->network_id;
    return true;
}

std::string BeatenFriends::overtakenFriend() {
    return runState<FollowUps>().overtakenFriend;
}

} // namespace game
