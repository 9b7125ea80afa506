/*
 * Takes a piece through its lives and splits its death in two: the cell is given up during the
 * last hit, while the picture stays until a burst ends and takeOff() counts it and sends it
 * flying. A note in _freed spans that gap. One delay task, shared through the level state, makes
 * the cascade wait.
 */
#include "match3/elements/spirits/SpiritFruit.h"

#include "match3/animations/Match3Animation.h"
#include "match3/elements/spirits/SpiritAnimation.h"
#include "match3/play/LevelState.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"

namespace game {
namespace {

constexpr double WAIT_MS = 500;
constexpr double FLASH_SCALE = HALF_CELL / Match3Animation::BURST_Y; ///< brings the burst to the middle of the cell

/// Spirits that die close together hold the cascade only once.
struct SharedWait {
    Ref<TaskDelay> task; ///< until any spirit is gone
};

} // namespace

SpiritFruit::SpiritFruit(int type, int color) : SelfFlyingFruit(type, color) {}

SpiritFruit::~SpiritFruit() = default;

void SpiritFruit::dispose() {
    // The first spirit to go clears the shared slot for all, so the next last hit adds a new
    // delay.
    levelState<SharedWait>().task = nullptr;
    _freed = nullptr;
    SelfFlyingFruit::dispose();
}

void SpiritFruit::draw() {
    createContainer();
    _container->add(_skin = make<SpiritAnimation>(color()));
    _skin->change(_life);
}

void SpiritFruit::damage(const Hit& hit) {
    // A hit during the burst must not start a second takeoff, which would count the spirit twice.
    if (_wantDie)
        return;
    ensureDrawn();
    _life = isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN) ? 0 : _life - 1;
    _skin->change(_life);
    if (_life > 0)
        return flash();
    _wantDie = true;
    _freed = OnItsWay::note();
    holdCascade();
    flash([this] { takeOff(); });
    leave();
}

void SpiritFruit::flash(Done onComplete) {
    const auto burst = make<Match3Animation>(RANK_NONE, color());
    if (onComplete) {
        // The burst is captured as a raw pointer, because a Ref in its own callback would keep it
        // alive in a cycle.
        const auto end = [spent = burst.get(), onComplete] {
            spent->dispose();
            onComplete();
        };
        burst->setOnComplete({end, this});
    }
    burst->setPosition(center().x, y());
    burst->setScale(FLASH_SCALE);
    animationLayer()->add(burst);
}

void SpiritFruit::holdCascade() {
    TaskManager& tasks = *PlayedLevel::instance()->taskManager();
    Ref<TaskDelay>& wait = levelState<SharedWait>().task;
    if (wait)
        return;
    wait = make<TaskDelay>(WAIT_MS);
    tasks.addTask(wait, tasks.currentPriority());
}

void SpiritFruit::takeOff() {
    _skin->change(SpiritAnimation::FLYING);
    flash();
    countForGoal();
    // Let go only after countForGoal(), so that at no moment is the spirit neither on its way nor
    // counted.
    _freed = nullptr;
    // The spirit must be in this layer first, since a boss target is converted to the layer's
    // coordinates.
    animationLayer()->add(this);
    fly(flightTarget(), secondsToGoal());
}

Point SpiritFruit::flightTarget() const {
    if (!PlayedLevel::instance()->isBossGame())
        return goalPoint() - Point{HALF_CELL, HALF_CELL};
    const Sprite* place = GoalFlights::bossSlot(SPIRIT);
    // Without a slot the target is the spirit's own position, so it stays where it is.
    return place ? animationLayer()->toLocal(place->toGlobal({})) : position();
}

void SpiritFruit::land() {
    PlayedLevel::instance()->panel()->playSpiritSplash();
    SelfFlyingFruit::land();
}

} // namespace game
