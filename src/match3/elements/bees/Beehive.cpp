/*
 * Runs a hive that counts down to its next bee and breaks in up to two steps. damage() asks
 * lossFrom() what a hit costs, then cracks the hive or collapses it. setPeriod() keeps the
 * countdown and the number on the picture in step. The collapse empties _skin, and since damage()
 * and the play methods test it, they do nothing from then on.
 */
#include "match3/elements/bees/Beehive.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/elements/bees/BeehiveAnimation.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"

namespace game {

namespace {

constexpr double COLLAPSE_PAUSE_MS = 400;

int setting(const Value& config, std::string_view key, int fallback) {
    // A negative value counts as 0; the fallback is only for a key that is absent.
    return config.has(key) ? std::max(0, config[key].toInt()) : fallback;
}

} // namespace

// _period copies _startPeriod, which relies on the header declaring _startPeriod before it.
Beehive::Beehive(const Value& config)
    : StorageFruit(BEE_HIVE, COLOR_NONE), _startPeriod(setting(config, "period", DEFAULT_PERIOD)),
      _period(_startPeriod), _beeLives(setting(config, "life", DEFAULT_BEE_LIVES)) {}

Beehive::~Beehive() = default;

void Beehive::draw() {
    createContainer();
    _container->setY(CELL_WIDTH);
    _skin = make<BeehiveAnimation>(_period);
    _skin->setLife(_life);
    _container->add(_skin);
}

int Beehive::lossFrom(const Hit& hit) const {
    // A shot along its column crosses both cells. The hit on the lower one comes without its initiator, and counts.
    if (hit.initiator && hit.initiator->slot() && hit.initiator->slot().x() == slot().x())
        return 0;
    // Costs all that is left, so these boosters skip the cracked stage of a whole hive.
    if (isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING))
        return _life;
    return hit.initiatorType == GUN ? 1 : 0;
}

void Beehive::damage(const Hit& hit) {
    // Without a skin a hit costs nothing, so a collapsed hive cannot collapse twice.
    const int loss = _skin ? lossFrom(hit) : 0;
    if (loss == 0)
        return;
    _life -= loss;
    // From 2 lives, a first shot leaves 1 and cracks the hive, and a second leaves 0 and collapses
    // it.
    _life > 0 ? crack() : collapse();
}

void Beehive::crack() {
    SoundManager::playSound(MSound::BEEHIVE_DAMAGE);
    _skin->playCrashState(_life);
}

void Beehive::collapse() {
    SoundManager::playSound(MSound::BEEHIVE_DESTROY);
    _wantDie = true;
    _skin->setLife(1); // only the cracked hive has a movement in which it bursts
    // The 0 makes the skin dispose of itself when the movement ends, so the hive lets go of it
    // here.
    std::exchange(_skin, nullptr)->playCrashState(0);
    removeCells();
    if (TaskManager* tasks = taskManager())
        tasks->addUrgentTask(make<TaskDelay>(COLLAPSE_PAUSE_MS), tasks->maxPriority() + 1);
}

void Beehive::setPeriod(int period) {
    // Stored even without a skin, because draw() hands the period to the skin it makes.
    _period = period;
    if (_skin)
        _skin->setPeriod(period);
}

Point Beehive::pointAddBee() const {
    return _skin ? _skin->getPointAddBee() : Point();
}

void Beehive::playOpen() {
    if (_skin)
        _skin->playOpenState();
}

void Beehive::playKnock() {
    if (_skin)
        _skin->playKnockState();
}

void Beehive::playIdle() {
    if (_skin)
        _skin->playIdle();
}

void Beehive::playRandomIdle() {
    if (_skin)
        _skin->playRandomIdle();
}

} // namespace game
