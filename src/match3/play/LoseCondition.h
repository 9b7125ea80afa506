#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

/// The limit of a level: its moves (`StepLose`) or its seconds (`TimeLose`).
class LoseCondition : public Object {
public:
    virtual void destroy() {}

    // How much there is.
    virtual int start() const = 0;
    virtual int left() const = 0;
    virtual void setLeft(int left) = 0;
    /// Whether it is used up.
    bool check() const { return left() <= 0; }
    virtual void draw() = 0;

    // Moves; nothing to a limit of seconds.
    virtual void stepDone() {}
    /// The player goes on with more moves; they are the new total.
    virtual void addSteps(int /*steps*/) { draw(); }

    // The clock; nothing to a limit of moves.
    /// Starts it, or lets a paused one run on.
    virtual void startTime() {}
    virtual void stopTime() {}
    /// While it is held it stands, whoever starts it.
    virtual void setHeld(bool /*held*/) {}
    /// Won or bought ones, never beyond the level's total. A clock that had run out runs again.
    virtual void addSeconds(int /*seconds*/) {}
};

} // namespace game
