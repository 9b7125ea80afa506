/*
 * Makes the one limit a level is played against, adding to the level's own moves or seconds what
 * the player brings along.
 */
#include "match3/play/LoseCondition.h"

#include "core/log/Log.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/turn/goals/StepLose.h"
#include "match3/turn/goals/TimeLose.h"
#include "rules/LevelParams.h"

namespace game {

Ref<LoseCondition> LoseCondition::create(const LevelParams& level) {
    LevelPlayer& player = *levelHost().player;
    // Asked before the kind of limit is known, so the call is made for an unknown `loseType` too,
    // which then gives null.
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
