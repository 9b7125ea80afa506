#pragma once

#include "match3/cascade/fall/FruitFallTrajectory.h"
#include "match3/play/Task.h"
#include "match3/search/FallPlan.h"

#include <vector>

namespace game {

/// Lets pieces fall and new ones enter, and has the match search follow. The planner has already changed the board;
/// this task shows it, and ends with the last landing's bounce.
///
/// The pieces of a step set off when every piece in motion has crossed one more cell, so a column falls as a train.
class TaskFall : public Task {
public:
    /// The next fall of this level plays that plan instead of making one.
    static void setPathCash(FallPlan plan);

    void start() override;
    /// Balls that can roll do so before the match search.
    void finish() override;
    void destroy() override;

private:
    struct Motion {
        enum class Phase { Pending, Falling, Bouncing, Landed };

        FruitFallTrajectory trajectory;
        Phase phase = Phase::Pending;
        bool awaited = false; ///< has not crossed a cell since the last step began
        Ref<Object> bounce;   ///< owns the tweens of its landing
    };

    void buildTrajectories(const FallPlan& plan);
    void update();
    void beginStep();
    void bounce(Motion& motion);
    void land(Motion& motion);

    std::vector<Motion> _motions;
    Ref<Object> _listeners;
    int _step = 0;
    std::size_t _fruitsFell = 0;
    std::int64_t _timeMs = 0; ///< of the fall itself
    std::int64_t _lastFrameMs = 0;
};

} // namespace game
