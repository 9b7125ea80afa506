/*
 * Keeps the current level as a plain pointer in the run state; it does not own the level.
 */
#include "ui/RunningLevel.h"

#include "core/Prelude.h"
#include "engine/base/RunState.h"

namespace game {
namespace {

struct InstalledLevel {
    RunningLevel* level = nullptr;
};

} // namespace

RunningLevel* RunningLevel::current() {
    const InstalledLevel* installed = runStateIfMade<InstalledLevel>();
    return installed ? installed->level : nullptr;
}

void RunningLevel::install(RunningLevel* level) {
    runState<InstalledLevel>().level = level;
}

RunningLevel::~RunningLevel() {
    // Another level may have installed itself before this one is destroyed, and must then stay.
    if (current() == this)
        install(nullptr);
}

} // namespace game
