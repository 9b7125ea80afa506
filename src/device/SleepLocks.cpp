#include "device/SleepLocks.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/time/App.h"

#include <set>

namespace game {
namespace {

struct Locks {
    std::set<std::string> owners;
};

} // namespace

void SleepLocks::disableSleep(const std::string& owner) {
    Log::i("[Main]", "Sleep Locked By", owner);
    runState<Locks>().owners.insert(owner);
    updateSleepMode();
}

void SleepLocks::enableSleep(const std::string& owner) {
    Log::i("[Main]", "Sleep Unlocked By", owner);
    runState<Locks>().owners.erase(owner);
    updateSleepMode();
}

void SleepLocks::updateSleepMode() {
    const bool locked = !runState<Locks>().owners.empty();
    Log::i("[Main]", locked ? "Sleep Disabled" : "Sleep Enabled");
    app().keepAwake(locked);
}

} // namespace game
