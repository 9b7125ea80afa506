#pragma once

#include "match3/play/LoseCondition.h"
#include "match3/play/VictoryCondition.h"

namespace game {

class LevelParams;
struct VictoryParam;

// What a player who is stuck on a level is given, once.
inline constexpr int JAMMED_HELP_MOVES = 3;
inline constexpr int JAMMED_HELP_TIME = 15;

/// None for an unknown kind of goal.
Ref<VictoryCondition> makeGoal(const VictoryParam& param);
/// The level's limit with the player's extras.
Ref<LoseCondition> makeLimit(const LevelParams& level);

} // namespace game
