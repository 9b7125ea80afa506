#include "level/dialogs/PopupLevelStart.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/GameEvent.h"
#include "level/GoalIcon.h"
#include "player/User.h"
#include "player/model/UserLevels.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "widgets/level/GoalRow.h"
#include "widgets/level/LevelEntry.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

Ref<DisplayObject> iconOf(const VictoryParam& goal) {
    if (GoalRow::isCombination(goal))
        return TesselAssets::instance().getImage("sprint_image");
    return goalIcon(goal.fruitId, Shape::None);
}

void tellMapTutorial(std::string_view step) {
    if (tutorialState().isMapTutorial)
        displayDispatcher().dispatch(GameEvent(step));
}

} // namespace

PopupLevelStart::PopupLevelStart() : DialogOf({.pack = DialogPacks::LEVEL, .node = oriented("PopupLevelStart")}) {}

void PopupLevelStart::onData() {
    _level = LevelParams::getLevelById(levelId());
}

void PopupLevelStart::onConstructComplete() {
    lockable(closeButton("ElementsLevelStart.BtnCloseViolet"));
    lockable(button("ElementsLevelStart.BtnPlay", [this] { play(); }));

    const bool timed = _level->gameType == LevelType::GAME_TYPE_TIME;
    setToken("ElementsLevelStart.tfLevel", "level_text", LevelFacts::shownNumber(levelId()));
    setToken("ElementsLevelStart.tfTask2", timed ? "be_on_time_text" : "take_ingedients_text");

    Sprite& body = sprite("ElementsLevelStart");
    GoalRow::show(body, *_level, iconOf);
    _stars = StarRow(body, UserLevels::getLevelStars(_level->id()));

    if (LevelFacts::isMapTutorialDue())
        leaveOutPanel("ElementsLevelStart");
    DialogOf::onConstructComplete();
}

void PopupLevelStart::onShowComplete() {
    DialogOf::onShowComplete();
    _stars.sway();
    report("show", "show", "start_level");
}

void PopupLevelStart::play() {
    report("click", "start", "start_level");
    enableBtnDialog(false);
    tellMapTutorial(GameEvent::TUTORIAL_INSIDE_MINE_LEVEL);
    if (!player().hasLives())
        return detourForLives();

    const int level = _level->id();
    DialogManager::clearQueue();
    hideThen([level] { LevelEntry::enter(level, LevelEntry::amuletsFor(level), "[PopupLevelStart]"); });
    Stat::levelStartButtonClick(level);
}

void PopupLevelStart::onClose() {
    playClick();
    report("click", "close", "close_dialog");
    tellMapTutorial(GameEvent::TUTORIAL_CANCEL_MINE_LEVEL);
    hide();
    if (std::exchange(tutorialState().waitingLevelStart, false))
        tutorialState().startLastStep();
}

void PopupLevelStart::report(const std::string& action, const std::string& type, const std::string& name) {
    Stat::uiInteraction(statName() + "_" + std::to_string(levelId()), action, type, name);
}

} // namespace game
