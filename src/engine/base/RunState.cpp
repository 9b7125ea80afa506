#include "engine/base/RunState.h"

#include "engine/base/RunPhase.h"
#include "engine/base/detail/Keeper.h"
#include "engine/base/detail/RunEnd.h"

#include <vector>

namespace eng {
namespace {

std::vector<void (*)()>& destroyers() {
    static auto& list = *new std::vector<void (*)()>();
    return list;
}

bool ending = false;

} // namespace

bool runIsEnding() {
    return ending;
}

void destroyWithRun(void (*destroy)()) {
    destroyers().push_back(destroy);
}

void destroyRunStates() {
    ending = true;
    Keeper::instance().endRun();
    // A destructor may ask for a state that is gone already; the new one joins the list.
    while (!destroyers().empty()) {
        const auto destroy = destroyers().back();
        destroyers().pop_back();
        destroy();
        Keeper::instance().endRun();
    }
    ending = false;
}

} // namespace eng
