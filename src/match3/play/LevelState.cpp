#include "match3/play/LevelState.h"

#include <vector>

namespace game {

namespace {

struct LevelScope {
    Ref<Object> owner = make<Object>();
    std::vector<void (*)()> forgetters;
};

} // namespace

Object* levelOwner() {
    return runState<LevelScope>().owner;
}

void atLevelEnd(void (*forget)()) {
    runState<LevelScope>().forgetters.push_back(forget);
}

void endLevelState() {
    LevelScope& scope = runState<LevelScope>();
    scope.owner->dispose();
    // What is dropped may ask for a level state once more as it goes.
    while (!scope.forgetters.empty()) {
        const auto forget = scope.forgetters.back();
        scope.forgetters.pop_back();
        forget();
    }
    std::exchange(scope.owner, make<Object>())->dispose();
}

} // namespace game
