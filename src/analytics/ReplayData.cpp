#include "analytics/ReplayData.h"

#include "core/Prelude.h"
#include "engine/base/RunState.h"

#include <map>

namespace game {
namespace {

struct Replays {
    std::map<int, int> byLevel;
};

} // namespace

void ReplayData::incReplay(int level) {
    ++runState<Replays>().byLevel[level];
}

int ReplayData::getReplay(int level) {
    return runState<Replays>().byLevel[level];
}

} // namespace game
