#include "level/dialogs/start/PopupLevelStartBoss.h"

#include "analytics/Stat.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserLevels.h"
#include "shell/Display.h"
#include "social/OxaSocApi.h"
#include "ui/root/BackLoading.h"
#include "widgets/level/LevelEntry.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/mine/MineController.h"

namespace game {

namespace {

constexpr double SPINNER_ROLL_TIME = 1.5;
constexpr double SPINNER_BACK_ALPHA = 0.1;

const char* statTypeOf(int power) {
    switch (power) {
    case ShopListItems::BOSS_MAX_DAMAGE: return Stat::INTERACTIVE_TYPE_MAX_DAMAGE;
    case ShopListItems::BOSS_MIDDLE_DAMAGE: return Stat::INTERACTIVE_TYPE_MIDDLE_DAMAGE;
    case ShopListItems::BOSS_MIN_DAMAGE: return Stat::INTERACTIVE_TYPE_MIN_DAMAGE;
    default: return Stat::INTERACTIVE_TYPE_NO_DAMAGE;
    }
}

/// For a mine's boss that was beaten while the game service was away.
void catchUpAchievement(int level) {
    const std::optional<LevelRecord> record = UserLevels::getLevelRecord(level);
    if (Display::mineLocation() && record && record->win_count >= 1)
        OxaSocApi::unlockAchievement(MineController::mineId(), true);
}

} // namespace

PopupLevelStartBoss::PopupLevelStartBoss()
    : DialogOf({.pack = DialogPacks::BOSS, .node = oriented("PopupLevelStartBoss")}) {}

std::string PopupLevelStartBoss::statName() const {
    return Stat::FROM_POPUP_LEVEL_BOSS_START;
}

void PopupLevelStartBoss::onConstructComplete() {
    closeButton("ElementsLevelStartBoss.BtnCloseViolet");
    offerPowers("ElementsLevelStartBoss.BtnStartBlock", Click::Silent);
    setToken("ElementsLevelStartBoss.tfTitle", "lvl_witn_boss_text");
    setToken("ElementsLevelStartBoss.tfTask", "choose_dd_text");
    setToken("ElementsLevelStartBoss.tfLevel", "start_lvl_title", LevelFacts::shownNumber(levelId()));
    DialogOf::onConstructComplete();
}

void PopupLevelStartBoss::onShowComplete() {
    DialogOf::onShowComplete();
    resumeChoice();
    catchUpAchievement(levelId());
    report(Stat::INTERACTIVE_ACTION_SHOW, Stat::INTERACTIVE_TYPE_SHOW, Stat::INTERACTIVE_NAME_START_LEVEL);
}

void PopupLevelStartBoss::onLoginChanged() {
    LevelFacts::isReached(levelId()) ? DialogOf::onLoginChanged() : leave();
}

void PopupLevelStartBoss::onChoice(int power) {
    report(Stat::INTERACTIVE_ACTION_CLICK, statTypeOf(power), Stat::INTERACTIVE_NAME_BOSS_DAMAGE_CHOICE);
}

void PopupLevelStartBoss::startLevel() {
    hideThen([level = levelId()] {
        BackLoading::addSpinner(SPINNER_ROLL_TIME, SPINNER_BACK_ALPHA);
        LevelEntry::enter(level, LevelEntry::amuletsFor(level), "[PopupLevelStartBoss]");
    });
}

void PopupLevelStartBoss::onClose() {
    playClick();
    report(Stat::INTERACTIVE_ACTION_CLICK, Stat::INTERACTIVE_TYPE_CLOSE, Stat::INTERACTIVE_NAME_CLOSE_DIALOG);
    hide();
}

void PopupLevelStartBoss::report(const std::string& action, const std::string& type, const std::string& name) {
    Stat::uiInteraction(concat(statName(), "_", levelId()), action, type, name);
}

} // namespace game
