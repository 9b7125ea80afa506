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

/// What a level needs of the rooms above it. The level screen fills it in before it starts a level; the tutorials
/// install their own.
struct LevelHost {
    LevelHost();
    ~LevelHost();

    Ref<LevelPlayer> player;
    Ref<LevelSaves> saves;
    Ref<LevelTutorial> tutorial;
    Ref<LevelDialogs> dialogs;
    Ref<LevelShell> shell;
    Ref<LevelStats> stats;
};

LevelHost& levelHost();

} // namespace game
