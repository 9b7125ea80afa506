/*
 * Shows a level's number, goals and stars, and turns Play or the close button into the next step.
 * The level is looked up when the data arrives, and building the dialog relies on it. Play checks
 * for a life before it reaches the overridable start, while closing wakes a tutorial that waited
 * for this dialog. Both answers are reported under a name that carries the level id.
 */
#include "level/dialogs/PopupLevelStart.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/GameEvent.h"
#include "level/GoalIcon.h"
#include "player/model/UserLevels.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "widgets/level/GoalRow.h"
#include "widgets/level/LevelEntry.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

// Silent outside the map tutorial, so callers need not check for it.
void tellMapTutorial(std::string_view step) {
    if (tutorialState().isMapTutorial)
        displayDispatcher().dispatch(GameEvent(step));
}

} // namespace

PopupLevelStart::PopupLevelStart() : DialogOf({.pack = DialogPacks::LEVEL, .node = oriented("PopupLevelStart")}) {}

PopupLevelStart::PopupLevelStart(Setup setup, Ways ways) : DialogOf(std::move(setup), ways) {}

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
    arrange(body, *_level);
    // The row is kept because it sways once the dialog is shown and is set again after a login
    // change.
    _stars = StarRow(body, UserLevels::getLevelStars(_level->id()));
    DialogOf::onConstructComplete();
}

void PopupLevelStart::arrange(Sprite& body, const LevelParams& level) {
    GoalRow::show(body, level, iconOf);
    if (LevelFacts::isMapTutorialDue())
        leaveOutPanel("ElementsLevelStart");
}

// A goal that is a combination has one common picture; any other goal is drawn from its fruit,
// without a shape.
Ref<DisplayObject> PopupLevelStart::iconOf(const VictoryParam& goal) {
    if (GoalRow::isCombination(goal))
        return TesselAssets::instance().getImage("sprint_image");
    return goalIcon(goal.fruitId, Shape::None);
}

void PopupLevelStart::onShowComplete() {
    DialogOf::onShowComplete();
    _stars.sway();
    report("show", "show", "start_level");
}

/// The player who is there now may not have come as far.
void PopupLevelStart::onLoginChanged() {
    // This must come first: a level that the new player has not reached is left at once, and its
    // stars are not redrawn.
    if (!LevelFacts::isReached(levelId()))
        return leave();
    _stars.show(UserLevels::getLevelStars(_level->id()));
    DialogOf::onLoginChanged();
}

void PopupLevelStart::play() {
    report("click", "start", "start_level");
    // The buttons are locked before anything else can happen, so a second tap cannot start the
    // level twice.
    enableBtnDialog(false);
    tellMapTutorial(GameEvent::TUTORIAL_INSIDE_MINE_LEVEL);
    // Without a life the level does not start and no start is counted; the detour takes over.
    if (!hasLife())
        return detourForLives();

    startLevel(_level->id());
    Stat::levelStartButtonClick(_level->id());
}

void PopupLevelStart::startLevel(int level) {
    DialogManager::clearQueue();
    // The level is entered only after hiding. The id is copied into the closure, which therefore
    // needs nothing from the dialog by then.
    hideThen([level] { LevelEntry::enter(level, LevelEntry::amuletsFor(level), "[PopupLevelStart]"); });
}

void PopupLevelStart::onClose() {
    playClick();
    report("click", "close", "close_dialog");
    tellMapTutorial(GameEvent::TUTORIAL_CANCEL_MINE_LEVEL);
    hide();
    // The flag is cleared as it is read, so the waiting step starts once and a later close does
    // not repeat it.
    if (std::exchange(tutorialState().waitingLevelStart, false))
        tutorialState().startLastStep();
}

void PopupLevelStart::report(const std::string& action, const std::string& type, const std::string& name) {
    // For level 12 the plain dialog reports "popup_level_start_12"; a derived dialog puts its own
    // name in front.
    Stat::uiInteraction(statName() + "_" + std::to_string(levelId()), action, type, name);
}

} // namespace game
