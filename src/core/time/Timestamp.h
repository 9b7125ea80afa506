#pragma once

#include <string>

namespace game {

/// Countdown texts.
struct Timestamp {
    /// 3725 seconds give "1:02:05" with parts 2, "2:05" with parts 1 and "5" with parts 0. A negative time counts as 0.
    static std::string formatTime(double seconds, int parts = 2);
};

} // namespace game
