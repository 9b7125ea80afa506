/*
 * Carries the lightning out once it is applied. The state's event leads to onUse, which commits
 * the booster and starts the animation; when that completes, hit strikes the cells, counts the
 * bonuses, queues a fall and reports the use.
 */
#include "match3/specials/boosters/lightning/TaskBoosterLightning.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/boosters/BoosterEvent.h"
#include "match3/specials/boosters/lightning/BoosterAnimationThunder.h"
#include "match3/specials/boosters/lightning/FieldStateLightning.h"

namespace game {

Ref<FieldStateBooster> TaskBoosterLightning::makeState() {
    const auto state = make<FieldStateLightning>();
    state->on(BoosterEvent::USE_LIGHTNING, this, &TaskBoosterLightning::onUse);
    return state;
}

void TaskBoosterLightning::onUse(BoosterEvent& event) {
    // Without a commit there is neither an animation nor a hit.
    if (!commit())
        return;
    Log::i("[PLAYER] Activate Lightning", describe(event.target));
    const auto thunder = [] { SoundManager::playSound(MSound::BOOSTER_LIGHTING); };
    // The cells are copied into the callback, because the event is a temporary of its dispatch and
    // may be gone when the strike lands.
    const auto onComplete = [this, struck = event.cells] { hit(struck); };
    BoosterAnimationThunder::instance().startAnimateUseBooster(event.target, thunder, onComplete);
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::BOOSTER_USED_STEP_1, boosterId());
}

void TaskBoosterLightning::hit(const std::vector<Slot>& struck) {
    for (const Slot slot : struck)
        addHit(slot);
    addBonusCounters(struck);
    taskManager()->addTask(make<TaskFall>(), priority());
    reportUsed();
}

} // namespace game
