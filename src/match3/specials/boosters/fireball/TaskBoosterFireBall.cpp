/*
 * Runs one fireball from the aim to the fall. makeState() ties the aiming state's event to
 * onUse(), which commits the use and hands the presenter a callback. hit() runs from that
 * callback, so the damage, the counters and the fall wait until the ball has struck.
 */
#include "match3/specials/boosters/fireball/TaskBoosterFireBall.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/Flourish.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/boosters/fireball/BoosterAnimationFireball.h"
#include "match3/specials/boosters/fireball/FieldStateFireball.h"
#include "match3/specials/supers/SuperEffects.h"

namespace game {

namespace {

constexpr double PAUSE_BEFORE_FALL_MS = 200;
constexpr double BLAST_SHAKE = 3;

} // namespace

Ref<FieldStateBooster> TaskBoosterFireBall::makeState() {
    const auto state = make<FieldStateFireball>();
    state->on(BoosterEvent::USE_FIRE_BALL, this, &TaskBoosterFireBall::onUse);
    return state;
}

void TaskBoosterFireBall::onUse(BoosterEvent& event) {
    // When commit() refuses, the event ends in the log: no second animation starts, and no second
    // hit follows.
    if (!commit())
        return Log::e("Error: double apply of FireBall booster");
    const Slot target = event.target;
    Log::i("[PLAYER] Activate Fireball", describe(target));
    SoundManager::playSound(MSound::BOOSTER_FIREBALL);
    BoosterAnimationFireball::instance().startAnimateUseBooster(target, [this, target] { hit(target); });
    Log::add("[TaskBoosterFireBall]::activateBooster", describe(target));
}

void TaskBoosterFireBall::hit(Slot target) {
    Flourish::show("Blast", target.center());
    SuperEffects::shake(target.center(), BLAST_SHAKE);
    addBonusCounters({target});
    addHit(target);
    // Added ahead of the fall with the same priority, to leave the blast 200 ms before the pieces
    // move.
    taskManager()->addTask(make<TaskDelay>(PAUSE_BEFORE_FALL_MS), priority());
    taskManager()->addTask(make<TaskFall>(), priority());
    reportUsed();
}

} // namespace game
