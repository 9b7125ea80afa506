/*
 * Shows one boss animation at a time and decides what may interrupt it. show() replaces the
 * current animation and counts as busy exactly when it gets a callback, which is how flinches and
 * attacks differ from idling.
 */
#include "level/BossFigure.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "match3/animations/boss/BossAnimation.h"

namespace game {

void BossFigure::reset(int health) {
    _health = health;
    idle();
}

void BossFigure::setHealth(int health) {
    // While busy only the number is kept, and idle() picks it up when the animation ends.
    // Otherwise the animation is replaced only if the new health has another idle state, so
    // repeated calls don't restart it.
    _health = health;
    if (!_busy && _state != BossAnimation::idleState(health))
        idle();
}

void BossFigure::flinch() {
    if (_busy)
        return;
    constexpr const char* VOICES[] = {MSound::ENEMY_VOISE_1, MSound::ENEMY_VOISE_2, MSound::ENEMY_VOISE_3};
    SoundManager::playSound(MSound::VEG_HIT);
    SoundManager::playSound(VOICES[toInt32(effectRandom() * std::size(VOICES))]);
    show(BossAnimation::DAMAGE_STATE, [this] { idle(); });
}

void BossFigure::attack(std::function<void()> onDone) {
    show(BossAnimation::ATTACK_STATE, [this, onDone = std::move(onDone)] {
        idle();
        onDone();
    });
}

void BossFigure::idle() {
    show(BossAnimation::idleState(_health));
}

void BossFigure::show(const std::string& state, std::function<void()> onDone) {
    _state = state;
    // Has to be read before onDone is moved away below.
    _busy = onDone != nullptr;
    removeAll(true);
    add(make<BossAnimation>(state, OnComplete(std::move(onDone), this)));
}

} // namespace game
