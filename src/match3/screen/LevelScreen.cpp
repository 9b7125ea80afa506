#include "match3/screen/LevelScreen.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "engine/formats/Numbers.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

/// Of the place itself, whatever sticks out of it for a moment.
Point centerOf(const DisplayObject* place) {
    const Sprite* holder = place ? place->asSprite() : nullptr;
    if (holder && holder->count() > 0)
        place = holder->at(0);
    return place ? place->boundsIn(nullptr).center() : Point();
}

/// From that of the number which it is to cover.
Point cornerOfFrog(const PlayedLevel& game) {
    return game.isBossGame() ? Point{25, -5} : Point{5, 15};
}

Task::Role currentRole(const PlayedLevel* game) {
    const Task* task = game && game->taskManager() ? game->taskManager()->currentTask() : nullptr;
    return task ? task->role() : Task::Role::Work;
}

} // namespace

LevelScreen::LevelScreen() = default;

LevelScreen::~LevelScreen() = default;

void LevelScreen::reset() {
    _score = 0;
    _activeStar1 = startPlayAttackBossAnimation = _exitLocked = false;
    _slots.clearMarks();
    _boosters.reset();
    _cursor.removeCursor();
}

bool LevelScreen::isActive() const {
    return currentRole(fruitGame()) == Task::Role::PlayerWait;
}

bool LevelScreen::checkUseSpecialItem() const {
    return currentRole(fruitGame()) == Task::Role::SuperAim;
}

bool LevelScreen::checkUseBooster() const {
    return currentRole(fruitGame()) == Task::Role::Booster;
}

void LevelScreen::drawTime(int total, int value, bool isSeconds) {
    if (TextField* number = timeFirstRow()) {
        number->setText(std::to_string(value));
        if (TextField* word = timeSecondRow())
            word->setText(LangManager::get(isSeconds ? "seconds" : "label_moves_left_2"));
    }
    setTimeProgress(total, value);
}

void LevelScreen::setProgress(double value) {
    if (!fruitGame()->isBossGame() || fruitGame()->isWinnerBonus())
        _activeStar1 = _activeStar1 || fruitGame()->levelParams()->getStars(toInt32(roundHalfUp(value * 100))) > 0;
}

void LevelScreen::setScore(int score) {
    _score = score;
    updateSprintScore();
}

void LevelScreen::updateSprintScore() {
    if (fruitGame()->isDominoLevel())
        fruitGame()->updateScores();
}

void LevelScreen::victoryChange(int type, int count, int need, Shape shape) {
    const GoalSlots::Goal* known = _slots.find(type, shape);
    const GoalSlots::Goal before = known ? *known : GoalSlots::Goal();
    const GoalSlots::Goal* goal = _slots.show(type, shape, count, need);
    if (!goal)
        return;
    showGoal(_slots.numberOf(*goal), *goal, known ? &before : nullptr);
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
        if (const auto* goal =
                _slots.find(fruitGame()->victoryCondition()->getCombinationColorByType(shape, type), shape))
            return centerOf(getIngridContainer(_slots.numberOf(*goal)));
    const int index = getContainerIndex(type, gradation);
    return index < 0 ? Point() : centerOf(getIngridContainer(_slots.combinationCount() + index + 1));
}

void LevelScreen::flyToGlory(DisplayObject* element, int type, Shape shape, bool count) {
    if (count)
        GoalFlights::count(*element, type, shape);
    if (element->parent() || fruitGame()->isDominoLevel())
        GoalFlights::launch(*element, type, shape, getCoordOfCondition(type, GoalFlights::bonusOf(*element), shape));
}

void LevelScreen::flyToBoss(DisplayObject* element, int type, bool count) {
    if (const auto* fruit = dynamic_cast<Fruit*>(element))
        fruitGame()->setBonusSuperScore(fruitGame()->bonusSuperScore() + fruit->bonusSuperScore());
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
    const DisplayObject* number = timeFirstRow();
    const Point corner = number ? number->parent()->toGlobal(number->position() + cornerOfFrog(*fruitGame())) : Point();
    GoalFlights::launchFrog(*frog, jumps, corner, std::move(onArrived));
}

const std::vector<Ref<DisplayObject>>& LevelScreen::flyingFruits() const {
    return GoalFlights::flying();
}

void LevelScreen::playBossAttack(std::function<void()> onDone) {
    call(0, std::move(onDone), levelOwner());
}

} // namespace game
