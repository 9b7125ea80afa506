/*
 * Keeps the level's host services in the run state. Only the tutorial is filled from the start,
 * with one that teaches nothing, so it can be called before another is installed.
 */
#include "match3/host/LevelHost.h"

#include "engine/base/RunState.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelSaves.h"
#include "match3/host/LevelShell.h"
#include "match3/host/LevelStats.h"
#include "match3/host/LevelTutorial.h"

namespace game {

LevelHost::LevelHost() : tutorial(make<LevelTutorial>()) {}

LevelHost::~LevelHost() = default;

LevelHost& levelHost() {
    return runState<LevelHost>();
}

} // namespace game
