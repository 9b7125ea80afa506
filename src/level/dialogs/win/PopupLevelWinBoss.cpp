#include "level/dialogs/win/PopupLevelWinBoss.h"

#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/FruitConstants.h"
#include "server/Connection.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "shell/LevelFollowUp.h"
#include "shell/Prompts.h"
#include "social/OxaSocApi.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "widgets/mine/MineController.h"

namespace game {

namespace {

constexpr int SHARE_PICTURES = 2;
constexpr int LAST_LEVEL_OF_FIRST_MINE = 10004;

} // namespace

PopupLevelWinBoss::PopupLevelWinBoss()
    : WinDialog({.pack = DialogPacks::BOSS, .node = oriented("PopupLevelWinBoss")}, "ElementsLevelWinBoss") {}

std::string PopupLevelWinBoss::statName() const {
    return Stat::FROM_POPUP_LEVEL_BOSS_WIN;
}

void PopupLevelWinBoss::onConstructComplete() {
    showResult("win_boss_text", data().score * SCORE_MULTIPLIER);
    shareButton(inGroup("BtnTell"), [this] { share(); });
    WinDialog::onConstructComplete();
}

void PopupLevelWinBoss::onShowComplete() {
    WinDialog::onShowComplete();
    if (!takeQuiet())
        SoundManager::playSound(MSound::WIN_BOSS);
}

void PopupLevelWinBoss::share() {
    postThenHide({.action = FBAction::DEFEAT_A_BOSS,
                  .id = toInt32(random() * SHARE_PICTURES) + 1,
                  .descReplaces = {std::to_string(shownNumber())}},
                 levelId());
}

// What follows

void PopupLevelWinBoss::followUp() {
    if (levelId() == LAST_LEVEL_OF_FIRST_MINE && !player().map_tutorial2)
        Log::add("[PopupLevelWinBoss] Level 10004. Map tutorial already seen. Aborted.");
    offerOtherGames();
    rewardMine();
    openLocation();
    showFriendFollowUp();
    NotificationPrompt::offerAfterWin();
}

void PopupLevelWinBoss::offerOtherGames() {
    if (levelId() == LocationList::finalLevelMirelWorld() && CrossPromo::instance().isAllowedAfterWin())
        DialogManager::showDialog(Dialogs::PopupCrosspromo);
}

void PopupLevelWinBoss::rewardMine() {
    if (!screenState().isMine() || !Display::mineLocation())
        return;
    if (const auto record = UserLevels::getLevelRecord(levelId()); record && record->win_count <= 1) {
        Stat::unlockFeature("wheel_mine", 0, "level_reached");
        MineController::showWheel(MineController::mineId());
    }
    OxaSocApi::unlockAchievement(MineController::mineId(), true);
}

void PopupLevelWinBoss::openLocation() {
    const int level = levelId();
    if (!data().openLoc)
        return Log::add("[PopupLevelWinBoss]::onHide - the location is not opened");

    if (level + 1 == Display::MIRELWORLD_LEVEL_OPEN) {
        DialogManager::showDialog(Dialogs::PopupMirelWorld);
        return LevelFollowUp::dropSocialFollowUp(id());
    }
    const bool isMW = level > LocationList::LEVELS_OFFSET;
    const int location = isMW ? (level - LocationList::LEVELS_OFFSET) / LocationList::LEVELS_PER_LOCATION
                              : LocationList::checkLocationLevel(level);
    DialogManager::showDialog(Dialogs::PopupFinishLocation({.locationID = location, .isMW = isMW}),
                              {.makeFirst = true});
    Connection::openLocation();
}

} // namespace game
