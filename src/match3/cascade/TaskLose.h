#pragma once

#include "match3/play/Task.h"

namespace game {

/// Marks the level lost and pauses the turn: for the offer to go on, or for good when no reshuffle was possible.
class TaskLose : public Task {
public:
    enum LoseType { LOSE_TYPE_LOSE = 2, LOSE_TYPE_IMPOSSIBLE_SHUFFLE = 3, LOSE_TYPE_BOMB = 4 };

    explicit TaskLose(LoseType loseType) : _loseType(loseType) {}
    /// The latest one, until any is destroyed.
    static TaskLose* instance();

    /// One that has not started yet will do nothing.
    void cancel();

    void start() override;
    void destroy() override;

private:
    void made() override;
    void decide();
    bool isStillDue() const;
    void offerToContinue();

    LoseType _loseType;
    bool _canceled = false;
};

} // namespace game
