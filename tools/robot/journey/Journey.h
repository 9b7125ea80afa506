#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <cstdint>
#include <string>

namespace game {

/// A new player's way through the whole program, in simulated time against the server's handlers.
struct Journey {
    struct Report {
        int level = 0; ///< the highest that was won
        int games = 0;
        bool stuck = false;
        int errors = 0;
        double peakMb = 0;
        double seconds = 0;   ///< of the processor
        std::string findings; ///< the errors, and where it got stuck

        Value toValue() const;
    };

    /// No run may be going on.
    Report travel() const;

    int to = 1015; ///< it ends when this level is won
    std::uint64_t seed = 1;
    std::string language;
    std::string pictures; ///< a folder for a picture of every scene
};

} // namespace game
