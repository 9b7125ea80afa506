/*
 * Takes one life from the maple cover at each hit until it is spent and, while maple is a goal,
 * reports each loss to the victory condition and redraws it.
 */
#include "match3/effects/CellMapleEffect.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/goals/VictoryCondition.h"

namespace game {

// The code counts backwards: MAPLE3 gives one life, and each code below it one more. Codes outside
// the range are clamped to its ends.
CellMapleEffect::CellMapleEffect(int code) : _life(MAPLE3 - std::clamp(code, MAPLE, MAPLE3) + 1) {}

void CellMapleEffect::made() {
    CellEffect::made();
    Log::i("CELL_EFFECT_MAPLE added succesfully", _life);
}

void CellMapleEffect::damage(int boosterId) {
    Log::i("[CellMapleEffect]::damage", boosterId, _life);
    if (wantDie())
        return;
    --_life;
    SoundManager::playSound(MSound::CLOUD_DESTROY_3);
    if (isGoal(MAPLE))
        countLeaf();
}

void CellMapleEffect::countLeaf() {
    const Ref<VictoryCondition> goals = FruitGame::instance()->victoryCondition();
    goals->change(MAPLE);
    goals->draw();
}

} // namespace game
