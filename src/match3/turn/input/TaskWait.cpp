#include "match3/turn/input/TaskWait.h"

#include "core/log/Log.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/cascade/match/TaskFindAllCombinations.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/FieldStateDisable.h"
#include "match3/search/Suggest.h"
#include "match3/turn/input/FieldEvent.h"
#include "match3/turn/input/FieldStateWait.h"
#include "match3/turn/input/TaskActivatePair.h"
#include "match3/turn/input/TaskFakeSwap.h"
#include "match3/turn/input/TaskSwap.h"

#include <algorithm>

namespace game {

namespace {

constexpr double TUTORIAL_RETRY_TIME = 0.1;
constexpr int MAX_HINT_SEARCHES = 20;
constexpr int MOVE_PRIORITY_STEP = 10;

} // namespace

void TaskWait::start() {
    Task::start();
    setCanTerminate(true);
    _waiting = make<Object>();
    if (!game()->hasTutorLaunchedIfNeed)
        call(
            TUTORIAL_RETRY_TIME, [this] { start(); }, _waiting);
    else if (hasNothingToWaitFor())
        finish();
    else
        beginWaiting();
}

bool TaskWait::hasNothingToWaitFor() const {
    if (game()->isGameLose())
        return true;
    return game()->isGameTypeTime() ? game()->loseCondition()->left() == 0 : game()->isGameWin();
}

void TaskWait::beginWaiting() {
    const auto state = make<FieldStateWait>();
    state->on(FieldEvent::WANT_SWAP_BALLS, this, &TaskWait::onSwap);
    field()->setState(state);
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::FIN_DO_STEP);
    if (!_waiting)
        return; // a listener opened a dialog

    const LevelTutorial& tutorial = *levelHost().tutorial;
    if (!tutorial.hasInstance())
        every(NEXT_IDLE_DELAY_MS, &TaskWait::playIdle);
    if (tutorial.onScreen())
        return;
    after(
        ITEM_HINT_DELAY_MS, [this] { playHint(); }, _waiting);
    if (!field()->getFruitsByType(BEE_HIVE).empty())
        every(ITEM_BEEHIVE_DELAY_MS, &TaskWait::animateBeehives);
}

void TaskWait::finish() {
    if (taskManager()->isPlay()) // behind a dialog the clock stands
        game()->loseCondition()->startTime();
    game()->hasFirstMove = true;
    Task::finish();
}

void TaskWait::stop() {
    Task::stop();
    discard(_waiting);
    field()->setState(make<FieldStateDisable>());
    for (Fruit* fruit : std::exchange(_hinted, {}))
        fruit->destroyHint();
    for (Fruit* hive : std::exchange(_animatedHives, {}))
        hive->playIdle();
}

void TaskWait::onSwap(FieldEvent& request) {
    const auto [first, second] = request.fruits;
    if (!isAllowed(first, second))
        return;
    if (first->canMatch() || second->canMatch())
        queueSwap(first, second);
    finish();
}

bool TaskWait::isAllowed(const Fruit* first, const Fruit* second) const {
    if (!first || !second || !field()->canSwap(first->slot()) || !field()->canSwap(second->slot()) ||
        !field()->canSwapThroughDoor(first->slot(), second->slot()))
        return false;
    const LevelTutorial& tutorial = *levelHost().tutorial;
    return !tutorial.onScreen() || (tutorial.canTouchCell(first->slot()) && tutorial.canTouchCell(second->slot()));
}

void TaskWait::queueSwap(Fruit* first, Fruit* second) {
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::SWAP);
    const int movePriority = priority() + MOVE_PRIORITY_STEP;
    const char* outcome = "SUCCESS";
    if (!Suggest::canSwapFruits(*field(), first, second)) {
        outcome = "FAIL";
        taskManager()->addTask(make<TaskFakeSwap>(first, second), movePriority);
    } else if (first->canActivatePairWith(*second) || second->canActivatePairWith(*first)) {
        outcome = "ACTIVATE";
        taskManager()->addTask(make<TaskActivatePair>(first, second), movePriority);
    } else {
        taskManager()->addTask(make<TaskSwap>(first, second), movePriority);
        taskManager()->addTask(make<TaskFindAllCombinations>(std::vector{first, second}), movePriority);
    }
    Log::i("[TaskWait][PLAYER]", game()->loseCondition()->left(), "Try swap", *first, *second, outcome);
}

void TaskWait::every(double ms, void (TaskWait::*pass)()) {
    const auto tick = [this, ms, pass] {
        (this->*pass)();
        every(ms, pass);
    };
    after(ms, tick, _waiting);
}

void TaskWait::playIdle() {
    std::vector<Fruit*> fruits = field()->getSomeRandomFruits(IDLE_ITEMS_COUNT);
    for (Fruit* super : field()->getFruitsByRank(RANK_S))
        fruits.push_back(super);
    for (Fruit* fruit : fruits)
        if (fruit->isFruit() && !fruit->isIdleState() && !fruit->isHintState())
            fruit->playIdle();
    for (CellIceEffect* ice : field()->getRandomIceEffects(IDLE_ITEMS_COUNT))
        ice->playIdle();
}

void TaskWait::playHint() {
    bool shown = false;
    for (int search = 0; search < MAX_HINT_SEARCHES && !shown; ++search) {
        _hinted = Suggest::searchPotentialComboFruits(*field(), false);
        if (std::any_of(_hinted.begin(), _hinted.end(), [](const Fruit* fruit) { return fruit->isInClosedArea(); }))
            continue;
        for (Fruit* fruit : _hinted) {
            if (fruit->isFruit() && !fruit->isHintState()) {
                fruit->playHint();
                shown = true;
            }
        }
    }
}

void TaskWait::animateBeehives() {
    _animatedHives = field()->getFruitsByType(BEE_HIVE);
    for (Fruit* hive : _animatedHives)
        hive->playRandomIdle();
}

} // namespace game
