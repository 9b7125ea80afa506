/*
 * Plays the boss in one state, which selects the frames, their rate and the number of passes. An
 * attack also brings the spell and a delayed shot sound when the figure enters the stage. Each
 * finished pass is handed on to the holder's callback.
 */
#include "match3/specials/boss/BossAnimation.h"

#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/specials/boss/BossMagicAnimation.h"

namespace game {

namespace {

constexpr int FPS_ATTACK = 15;
constexpr double SHOT_SOUND_DELAY = 0.35;
constexpr double LANDSCAPE_SCALE = 1.9;
constexpr int FIT_HEALTH = 66, WORN_HEALTH = 33;

} // namespace

BossAnimation::BossAnimation(const std::string& state, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOSS_ANIMATION, state), _onPass(std::move(onComplete)) {
    _fps = state == ATTACK_STATE ? FPS_ATTACK : AnimationConstants::FPS_BOSS_ANIMATION;
    _repeat = state == ATTACK_STATE || state == DAMAGE_STATE ? 1 : 0;
}

const char* BossAnimation::idleState(int health) {
    // From 66 up it is the first idle state, from 65 to 33 the second, from 32 to 1 the third.
    if (health <= 0)
        return IDLE_4_STATE;
    return health >= FIT_HEALTH ? IDLE_1_STATE : health >= WORN_HEALTH ? IDLE_2_STATE : IDLE_3_STATE;
}

void BossAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    if (state() == ATTACK_STATE) {
        add(make<BossMagicAnimation>());
        // No owner: the shot is heard even when the figure is replaced before it.
        call(SHOT_SOUND_DELAY, [] { SoundManager::playSound(MSound::BOSE_SHOOT); });
    }
    if (!DimensionManager::isPortrait())
        setScale(LANDSCAPE_SCALE);
}

void BossAnimation::onCompeteHandler() {
    // The base class finishes its own work first, since the holder may replace the figure in the
    // callback.
    SequenseAnimation::onCompeteHandler();
    _onPass();
}

} // namespace game
