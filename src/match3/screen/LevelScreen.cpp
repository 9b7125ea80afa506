#include "match3/screen/LevelScreen.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Printable.h"
#include "engine/base/Error.h"
#include "engine/formats/Numbers.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"
#include "match3/turn/FruitGame.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

/// The boss that ends a location, met for the first time.
bool opensLocation(const LevelParams& level) {
    const LevelPlayer& player = *levelHost().player;
    return level.isBossLevel() && !level.isMineLevel() &&
           level.shownNumber() % LocationList::LEVELS_PER_LOCATION == 0 && level.id() >= player.mirelLevel() &&
           player.winCount(level.id()) == 0;
}

bool isStillToBeWon(const LevelParams& level) {
    const LevelPlayer& player = *levelHost().player;
    return level.isMineLevel() ? player.getLevelStars(level.id()) == 0 : level.id() == player.mirelLevel();
}

/// Of the place itself, whatever sticks out of it for a moment.
Point centerOf(const DisplayObject* place) {
    const Sprite* holder = place ? place->asSprite() : nullptr;
    if (holder && holder->count() > 0)
        place = holder->at(0);
    return place ? place->boundsIn(nullptr).center() : Point();
}

Task::Role currentRole(const FruitGame* game) {
    const Task* task = game && game->taskManager() ? game->taskManager()->currentTask() : nullptr;
    return task ? task->role() : Task::Role::Work;
}

} // namespace

LevelScreen::LevelScreen() = default;

LevelScreen::~LevelScreen() = default;

void LevelScreen::createGame() {
    _game = make<FruitGame>(*this);
}

void LevelScreen::startGame(Ref<LevelParams> level, Sprite* boardLayer) {
    _firstGame = level && opensLocation(*level);
    _game->startLevel(std::move(level), boardLayer);
}

void LevelScreen::destroyGame() {
    if (_game)
        _game->destroy();
    _cursor.removeCursor();
}

void LevelScreen::reset() {
    _score = 0;
    _activeStar1 = startPlayAttackBossAnimation = _exitLocked = false;
    _slots.clearMarks();
    _boosters.reset();
    _cursor.removeCursor();
}

void LevelScreen::checkHelper() {
    try {
        LevelTutorial& tutorial = *levelHost().tutorial;
        if (isStillToBeWon(*_game->levelParams())) {
            if (tutorial.hasInstance())
                tutorial.destroyHelper(true);
            tutorial.learnGame(*_game->field(), *_game->levelParams());
        }
    } catch (const std::exception& error) {
        Log::e("ERROR INIT HELPER", error, stackTrace());
    }
    _game->hasTutorLaunchedIfNeed = true;
}

void LevelScreen::stopTimer() {
    _game->holdClock(FruitGame::ClockHold::Dialog, true);
}

void LevelScreen::onShowPopup() {
    stopTimer();
    if (_boosters.wantUseBoosterID() != NO_BOOSTER)
        _game->cancelBooster(_boosters.wantUseBoosterID());
    _game->stop();
}

void LevelScreen::onHidePopup() {
    if (!_game->isGameLose())
        _game->resume();
}

/// A clock that had run out runs again, if the player has gone on.
void LevelScreen::startTimer() {
    _game->holdClock(FruitGame::ClockHold::Dialog, false);
    if (_game->loseCondition() && !_game->isGameLose() && !_game->isWinnerBonus() && !_game->isOver())
        _game->loseCondition()->startTime(true);
}

bool LevelScreen::isActive() const {
    return currentRole(_game) == Task::Role::PlayerWait;
}

bool LevelScreen::checkUseSpecialItem() const {
    return currentRole(_game) == Task::Role::SuperAim;
}

bool LevelScreen::checkUseBooster() const {
    return currentRole(_game) == Task::Role::Booster;
}

void LevelScreen::setProgress(double value) {
    if (!_game->isBossGame() || _game->isWinnerBonus())
        _activeStar1 = _activeStar1 || _game->levelParams()->getStars(toInt32(roundHalfUp(value * 100))) > 0;
}

void LevelScreen::setScore(int score) {
    _score = score;
    updateSprintScore();
}

void LevelScreen::updateSprintScore() {
    if (_game->isDominoLevel())
        _game->updateScores();
}

void LevelScreen::victoryChange(int type, int count, int need, Shape shape) {
    const GoalSlots::Goal* known = _slots.find(type, shape);
    const GoalSlots::Goal before = known ? *known : GoalSlots::Goal();
    const GoalSlots::Goal* goal = _slots.show(type, shape, count, need);
    if (!goal)
        return;
    showGoal(_slots.numberOf(*goal), *goal, known ? &before : nullptr);
    if (known && type == FIREBALL && _game->isBossGame() && !isBossBonusMode())
        bossDamage();
}

void LevelScreen::victoryMark(int type, Shape shape) {
    GoalSlots::Goal* goal = _slots.find(type, shape);
    if (!goal || std::exchange(goal->met, true))
        return;
    showGoalMet(_slots.numberOf(*goal));
    SoundManager::playSound(MSound::GET_VEG_ALL);
}

Point LevelScreen::getCoordOfCondition(int type, int gradation, Shape shape) {
    if (shape != Shape::None)
        if (const auto* goal = _slots.find(_game->victoryCondition()->getCombinationColorByType(shape, type), shape))
            return centerOf(getIngridContainer(_slots.numberOf(*goal)));
    const int index = getContainerIndex(type, gradation);
    return index < 0 ? Point() : centerOf(getIngridContainer(_slots.combinationCount() + index + 1));
}

void LevelScreen::flyToGlory(DisplayObject* element, int type, Shape shape, bool count) {
    if (count)
        GoalFlights::count(*element, type, shape);
    if (element->parent() || _game->isDominoLevel())
        GoalFlights::launch(*element, type, shape, getCoordOfCondition(type, GoalFlights::bonusOf(*element), shape));
}

void LevelScreen::flyToBoss(DisplayObject* element, int type, bool count) {
    if (const auto* fruit = dynamic_cast<Fruit*>(element))
        _game->setBonusSuperScore(_game->bonusSuperScore() + fruit->bonusSuperScore());
    if (count)
        GoalFlights::count(*element, type, Shape::None);

    const int index = getContainerIndex(type, GoalFlights::bonusOf(*element));
    if (index >= 0 || type == PUZZLE) {
        const Point target = centerOf(index >= 0 ? getBossItemContainer(index + 1) : panelBoss());
        GoalFlights::launch(*element, type, Shape::None, target, [this] { bossDamage(); });
    } else {
        Log::e(concat("ScreenGame.flyToBoss no boss item container for this type :", type));
        element->dispose();
    }
}

Point LevelScreen::limitCenter() {
    return centerOf(timeFirstRow() ? timeFirstRow() : limitPanel());
}

void LevelScreen::flyTimeToGlory(Fruit* element, int color, int seconds) {
    GoalFlights::launchTime(*element, color, seconds, limitCenter());
}

void LevelScreen::flyFrogToGlory(Fruit* frog, int jumps, std::function<void()> onArrived) {
    GoalFlights::launchFrog(*frog, jumps, limitCenter(), std::move(onArrived));
}

const std::vector<Ref<DisplayObject>>& LevelScreen::flyingFruits() const {
    return GoalFlights::flying();
}

void LevelScreen::playBossAttack(std::function<void()> onDone) {
    call(0, std::move(onDone), levelOwner());
}

} // namespace game
