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
    /// The moment from which time goes on counting that has been counted until `last`. Usually now; but when the
    /// device's clock has gone back it is the latest that was, or what lies between would be counted again once that is
    /// put right. A `last` that is later still was wrong if a server has told the time since, and otherwise holds.
    static int countedUntil(int last);
    /// Whether a reply to what was asked then, by the device's own time, can still tell what time it is. The machine
    /// may have slept since.
    static bool isRecent(int askedAt);
    /// Takes over a server's time, unless it is only older by the way of the reply that brought it. The difference is
    /// kept for later runs.
    static void setUnixTime(double serverSeconds);
};

} // namespace game
