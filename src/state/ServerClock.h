#pragma once

namespace game {

/// The time of lives, timed boosters and offers: the device's clock, corrected by what the servers last said. All
/// values are whole seconds since 1970.
class ServerClock {
public:
    ServerClock() = delete;

    static int getUnixTime();
    /// The device's own, which a player can turn.
    static int getLocalUnixTime();
    /// The moment from which time goes on counting that has been counted until `last`. Usually now; but a clock that is
    /// behind leaves it at `last`, or what lies between would be counted again when the clock is put right. Once a
    /// server has turned the clock back, it is `last` that was wrong, until the device's own goes back.
    static int countedUntil(int last);
    /// Whether a reply to what was asked then, by the device's own time, can still tell what time it is. The machine
    /// may have slept since.
    static bool isRecent(int askedAt);
    /// Takes over a server's time, unless it is only older by the way of the reply that brought it. The difference is
    /// kept for later runs.
    static void setUnixTime(double serverSeconds);
};

} // namespace game
