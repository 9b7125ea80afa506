/*
 * Gives the rest of the engine access to the hooks that the current run's Loop owns.
 */
#include "engine/time/detail/Hooks.h"

#include "engine/time/detail/Loop.h"

namespace eng {

FrameHooks& frameHooks() {
    return loop().hooks;
}

void afterDeactivate(std::function<void()> hook) {
    loop().afterDeactivate.push_back(std::move(hook));
}

void atRunEnd(std::function<void()> hook) {
    loop().atRunEnd.push_back(std::move(hook));
}

} // namespace eng
