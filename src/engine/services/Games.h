#pragma once

#include "engine/time/Promise.h"

#include <string>

namespace eng {

/// The platform's score boards and achievements.
class Games {
public:
    struct Player {
        std::string id;
        std::string name;
        std::string photo; ///< an address
    };

    virtual ~Games() = default;

    virtual Promise<Player> signIn() = 0;

    // Both do nothing unless the player is signed in.
    virtual void submitScore(const std::string& board, double score) = 0;
    virtual void unlock(const std::string& achievement) = 0;
};

} // namespace eng
