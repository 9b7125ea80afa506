#pragma once

#include <cstdint>

namespace game {

/// The time of lives, timed boosters and offers: the device's clock, corrected by what the servers last said. All
/// values are whole seconds since 1970.
class ServerClock {
public:
    ServerClock() = delete;

    static std::int64_t getUnixTime();
    /// The device's own, which a player can turn.
    static std::int64_t getLocalUnixTime();
    /// Whether a server has told this time in this run, and one that is not this machine. Any other time may be wrong
    /// by years.
    static bool isCertain();
    /// Whether a reply to what was asked then, by the device's own time, can still tell what time it is. The machine
    /// may have slept since.
    static bool isRecent(std::int64_t askedAt);
    /// Takes over a server's time, unless it is only older by the way of the reply that brought it. The difference is
    /// kept for later runs.
    static void setUnixTime(double serverSeconds);
};

} // namespace game
