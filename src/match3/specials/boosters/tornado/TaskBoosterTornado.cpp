/*
 * Connects the tornado's touch state, its animation and the task queue. The first choice only
 * lifts an element and opens the apply panel; the second commits the booster and starts the swap.
 * When both elements are down, a search for matches and a fall are queued and the use is reported.
 */
#include "match3/specials/boosters/tornado/TaskBoosterTornado.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/match/TaskFindAllCombinations.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/BoosterEvent.h"
#include "match3/specials/boosters/tornado/BoosterAnimationTornado.h"
#include "match3/specials/boosters/tornado/FieldStateTornado.h"

namespace game {

Ref<FieldStateBooster> TaskBoosterTornado::makeState() {
    // The state is kept, because onFirstChoice switches a flag on it later.
    _state = make<FieldStateTornado>();
    _state->on(BoosterEvent::USE_TORNADO1, this, &TaskBoosterTornado::onFirstChoice);
    _state->on(BoosterEvent::USE_TORNADO2, this, &TaskBoosterTornado::onSecondChoice);
    return _state;
}

void TaskBoosterTornado::onFirstChoice(BoosterEvent& event) {
    // Set before the animation starts, so that `onLifted` is what releases it.
    _state->cancelMovingCursor = true;
    const auto onLifted = [this] { _state->cancelMovingCursor = false; };
    BoosterAnimationTornado::instance().startAnimateUseBooster1(event.target, onLifted);
    game()->panel()->boosters().showPanelApply(true);
}

void TaskBoosterTornado::onSecondChoice(BoosterEvent& event) {
    // The commit waits for the second choice, since the first can still be cancelled.
    if (!commit())
        return;
    const auto onSwap = [this, cells = event.cells] { onSwapped(cells[0], cells[1]); };
    BoosterAnimationTornado::instance().startAnimateUseBooster(event.target, onSwap);
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::TORNADO_ANIM_START);
}

/// The search comes before the fall, whose own search would not know which elements were moved.
void TaskBoosterTornado::onSwapped(Slot first, Slot second) {
    Log::i("[PLAYER] Activate Tornado", describe(first), describe(second));
    field()->lastSwapByBoosterID = BOOSTER_TORNADO;
    // Read after the swap: `first` now holds the element that came from `second`, and the other
    // way round.
    const std::vector moved{field()->getFruitAt(first), field()->getFruitAt(second)};
    // Both tasks get the same priority, so only the order of these two calls tells them apart.
    taskManager()->addTask(make<TaskFindAllCombinations>(moved), priority() + 1);
    taskManager()->addTask(make<TaskFall>(), priority() + 1);
    reportUsed();
}

} // namespace game
