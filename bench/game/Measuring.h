#pragma once

#include "engine/input/Input.h"
#include "kit/Game.h"
#include "ui/dialogs/DialogManager.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <sys/resource.h>

/// What both benchmarks of the whole game need.
namespace bench {

inline double ms(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

inline double percentile(std::vector<double> values, double share) {
    std::sort(values.begin(), values.end());
    return values.empty() ? 0 : values[static_cast<std::size_t>(share * static_cast<double>(values.size() - 1))];
}

inline long peakMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

/// Halfway through both worlds.
inline kit::GameStart regularPlayer() {
    return {.user = eng::Value::object({{"mirel_level", 1060}, {"level", 100}, {"isSplashShowed", true}})};
}

inline void dismissDialogs() {
    game::DialogManager::clearQueue();
    if (game::DialogManager::currentDialog())
        game::DialogManager::hideDialog(game::DialogManager::currentDialog(), true);
}

/// One frame of a finger that pulls the map: five strokes up, then five down. True after the last.
inline bool dragMap(int frame) {
    constexpr int FRAMES_A_STROKE = 40, STROKES = 10;
    constexpr double X = 60, MIDDLE = 1000, WAY = 900;
    const int stroke = frame / FRAMES_A_STROKE, at = frame % FRAMES_A_STROKE;
    const double y = MIDDLE + (stroke < STROKES / 2 ? WAY : -WAY) * (at / (FRAMES_A_STROKE - 1.0) - 0.5);
    if (stroke == STROKES)
        return true;
    if (at == 0)
        eng::input().down(0, X, y);
    else if (at < FRAMES_A_STROKE - 1)
        eng::input().move(0, X, y);
    else
        eng::input().up(0, X, y);
    return false;
}

} // namespace bench
