#pragma once

#include <string>

namespace game {

/// The milestones of the start. On a device they only go to the log.
struct Statistic {
    static constexpr const char* PRELOADER_PROGRESS = "preloaderProgress";
    static constexpr double HOLD_BACK_MS = 3000;

    /// Rising progress is held back, and written only when nothing else comes meanwhile: when the start is stuck.
    static void trackStatistic(const std::string& milestone = PRELOADER_PROGRESS, double percent = 1);
};

} // namespace game
