#include "match3/turn/goals/Goals.h"

#include "core/log/Log.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/turn/goals/BossVictory.h"
#include "match3/turn/goals/CollectVictory.h"
#include "match3/turn/goals/DominoVictory.h"
#include "match3/turn/goals/StepLose.h"
#include "match3/turn/goals/TimeLose.h"
#include "rules/LevelParams.h"

namespace game {

Ref<VictoryCondition> makeGoal(const VictoryParam& param) {
    switch (param.conditionId) {
    case VICTORY_CONDITION_COLLECT: return make<CollectVictory>(param.fruitId, param.count);
    case VICTORY_CONDITION_COMBINATION: return make<DominoVictory>(param.combination);
    case VICTORY_CONDITION_BOSS: return make<BossVictory>(param.fruitId, param.bossHitPoints);
    default: Log::e("Uknown victory condition"); return nullptr;
    }
}

Ref<LoseCondition> makeLimit(const LevelParams& level) {
    LevelPlayer& player = *levelHost().player;
    const bool helped = player.takeJammedHelp(level.levelNumber);
    switch (level.loseType) {
    case LOSE_TYPE_STEP:
        return make<StepLose>(level.moveLimit() + player.craftBonus().moves + (helped ? JAMMED_HELP_MOVES : 0));
    case LOSE_TYPE_TIME:
        return make<TimeLose>(level.timeLimitSec() + player.craftBonus().seconds + (helped ? JAMMED_HELP_TIME : 0));
    default: Log::e("[LoseCondition]::create - Uknown loseType =", level.loseType); return nullptr;
    }
}

} // namespace game
