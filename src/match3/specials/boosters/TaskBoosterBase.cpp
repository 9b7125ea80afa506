/*
 * Carries one use of a booster through its turn: start announces it and puts the targeting state
 * on the board, and stop replaces that state and clears the presenter. The canTerminate flag marks
 * the stage: true while aiming, false once commit has run. Derived tasks then queue hits and bonus
 * counters and close with reportUsed.
 */
#include "match3/specials/boosters/TaskBoosterBase.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskAddBonusCounterToFruit.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/FieldStateDisable.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/BoosterAnimationBase.h"
#include "match3/specials/boosters/FieldStateBooster.h"
#include "match3/specials/boosters/fireball/TaskBoosterFireBall.h"
#include "match3/specials/boosters/frozen/TaskBoosterFrozenArrow.h"
#include "match3/specials/boosters/lightning/TaskBoosterLightning.h"
#include "match3/specials/boosters/tornado/TaskBoosterTornado.h"

namespace game {

Ref<TaskBoosterBase> TaskBoosterBase::create(int boosterId) {
    switch (boosterId) {
    case BOOSTER_FIREBALL: return make<TaskBoosterFireBall>();
    case BOOSTER_TORNADO: return make<TaskBoosterTornado>();
    case BOOSTER_FROZEN: return make<TaskBoosterFrozenArrow>();
    case BOOSTER_LIGHTING: return make<TaskBoosterLightning>();
    default: return nullptr;
    }
}

TaskBoosterBase::TaskBoosterBase(int boosterId) : _boosterId(boosterId) {
    setCanTerminate(true);
}

void TaskBoosterBase::start() {
    Task::start();
    game()->panel()->boosters().unlockBoosters();
    // False on the first start and true on each later one, so the panel is reset only when the
    // aiming begins anew.
    if (std::exchange(_startedBefore, true))
        game()->panel()->boosters().showPanelApply(); // its buttons are still those of the aim that the pause has ended
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::BOOSTER_USE_START, static_cast<Task*>(this));
    // Asked after the event, because a listener may already have ended the task.
    if (isRun())
        field()->setState(makeState());
}

void TaskBoosterBase::stop() {
    field()->setState(make<FieldStateDisable>());
    BoosterAnimationBase* presenter = BoosterAnimationBase::getBoosterAnim(_boosterId);
    // While aiming, the visuals always go. After commit they stay if the presenter ends by itself,
    // so that a strike can fade out beyond the task.
    if (canTerminate() || !presenter->endsByItself())
        presenter->destroy();
    Task::stop();
}

bool TaskBoosterBase::commit() {
    // Read before it is cleared: the first call returns true, a repeated one false.
    const bool isFirstApply = canTerminate();
    setCanTerminate(false);
    return isFirstApply;
}

std::string TaskBoosterBase::describe(Slot slot) {
    return field()->getCellAt(slot)->toString();
}

void TaskBoosterBase::addHit(Slot slot) {
    taskManager()->addTask(make<TaskRemoveOne>(field()->getCellAt(slot), Shape::None, NO_INITIATOR, _boosterId),
                           priority() + 1);
}

void TaskBoosterBase::addBonusCounters(const std::vector<Slot>& hit, bool alsoUnderWholeChains) {
    SlotMap<bool> passedOver;
    // Hit cells are marked beforehand, so none of them gets a counter as the neighbour of another.
    for (const Slot slot : hit)
        passedOver.set(slot, true);
    for (const Slot slot : hit) {
        for (Fruit* neighbor : field()->getNearElements(slot, true)) {
            const Cell& cell = *neighbor->cell();
            // The flag picks the stricter or looser test: when true, only maple and darkness hide
            // a piece; when false, any shielded cell does.
            const bool hidden = alsoUnderWholeChains ? cell.isMaple() || cell.isDarkness() : cell.isShielded();
            if (hidden || passedOver[cell.slot()] || neighbor->isInClosedArea() ||
                !game()->victoryCondition()->isConditionForGradation(neighbor->fruitType()))
                continue;
            // A piece between two hit cells, say (4,3) between (3,3) and (5,3), gets one counter
            // and not two.
            passedOver.set(cell.slot(), true);
            taskManager()->addTask(make<TaskAddBonusCounterToFruit>(neighbor), priority() + 1);
        }
    }
}

void TaskBoosterBase::reportUsed() {
    // Sent before finish, while the task has not yet ended.
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::BOOSTER_USED, _boosterId);
    finish();
}

} // namespace game
