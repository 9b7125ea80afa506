#include "analytics/Statistic.h"

#include "core/log/SimpleLogger.h"
#include "engine/base/RunState.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

struct Milestones : Object {
    double percent = 0; ///< the last progress
    int heldBack = 0;   ///< its timer
};

} // namespace

void Statistic::trackStatistic(const std::string& milestone, double percent) {
    Milestones& milestones = runState<Milestones>();
    const auto write = [milestone, percent] {
        SimpleLogger::i("[FRAMEWORK][Statistic]::trackStatistic", milestone, percent);
    };
    cancel(milestones.heldBack);
    const bool rising = milestone == PRELOADER_PROGRESS && percent > std::exchange(milestones.percent, percent);
    if (rising)
        milestones.heldBack = after(HOLD_BACK_MS, write, &milestones);
    else
        write();
}

} // namespace game
