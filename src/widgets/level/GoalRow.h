#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "rules/LevelParams.h"

namespace game {

/// A level's first four goals in a start dialog: an icon in each of a group's slots "ContainerImage1" to 4, its count
/// in the badge "tfCount1" to 4. The slots that are used stand side by side in the middle.
struct GoalRow {
    /// A picture as large as a cell of the board.
    using IconOf = std::function<Ref<DisplayObject>(const VictoryParam&)>;

    static void show(Sprite& group, const LevelParams& level, const IconOf& iconOf);
    /// The same in the middle of `place`, which takes the slots in.
    static void showIn(Sprite& place, Sprite& group, const LevelParams& level, const IconOf& iconOf);

    static bool isCombination(const VictoryParam& goal) { return goal.conditionId == VICTORY_CONDITION_COMBINATION; }
};

} // namespace game
