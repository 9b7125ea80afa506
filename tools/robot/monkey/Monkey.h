#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// Does to the whole program what people and networks do, in simulated time, and checks all along that it never gets
/// stuck, loses or makes up nothing that the player owns, and leaves nothing behind. It stops at its first finding.
struct Monkey {
    struct Report {
        int steps = 0;
        int stuck = 0;
        int errors = 0; ///< exceptions, lines of the error log, and things left on the stage
        int ledgerFaults = 0;
        int dialogsSeen = 0;
        std::vector<std::string> dialogsNeverSeen;
        std::string findings; ///< one a line
        std::string diary;

        Value toValue() const;
    };

    /// No run may be going on.
    Report play() const;

    int steps = 1000;
    std::uint64_t seed = 1; ///< also decides who the player is at first
    int diaryLines = 0;     ///< so many of the last are kept
    bool keepsLog = false;  ///< the game's log is in the diary too
    /// Called before each step with its number: for tests of the monkey, which break the game.
    std::function<void(int step)> sabotage;
};

} // namespace game
