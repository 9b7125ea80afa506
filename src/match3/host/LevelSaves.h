#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <functional>

namespace game {

/// Where the result of a level is kept.
class LevelSaves : public Object {
public:
    enum class Result { Win = 0, LoseMove = 1, LoseTime = 2 };

    struct Win {
        int level = 0;
        int score = 0;
        int stars = 0;
        std::vector<int> boosters; ///< that the first win brings, one of each; only the saves know whether it is
    };

    /// The goals are met, and the cascade and the winner bonus go on: should the process end in them, this win counts
    /// at the next start. Once a win.
    virtual void secureWin(const Win& win) = 0;
    /// `onDone` may be missing, and may be called before this returns.
    virtual void endGame(int level, int score, Result result, std::function<void()> onDone = {}, int stars = 0) = 0;
    /// For the leaderboard of the game service.
    virtual void submitScore(int sumOfScores) = 0;
};

} // namespace game
