#pragma once

#include "core/Prelude.h"
#include "engine/base/Ref.h"

namespace game {

class LevelDialogs;
class LevelPlayer;
class LevelSaves;
class LevelShell;
class LevelStats;
class LevelTutorial;

/// What a level needs of the rooms above it. A run begins with the stand-ins of `match3/standin/`; a room that has the
/// real thing puts it here.
struct LevelHost {
    LevelHost();

    Ref<LevelPlayer> player;
    Ref<LevelSaves> saves;
    Ref<LevelTutorial> tutorial;
    Ref<LevelDialogs> dialogs;
    Ref<LevelShell> shell;
    Ref<LevelStats> stats;
};

LevelHost& levelHost();

} // namespace game
