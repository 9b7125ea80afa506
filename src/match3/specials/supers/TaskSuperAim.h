#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

namespace game {

class FieldState;
class FruitSuper;

/// A task that holds the turn until the player has aimed a blue or green super. A pause, or the end of the time, stops
/// it; it then starts anew.
class TaskSuperAim : public Task {
public:
    Role role() const override { return Role::SuperAim; }
    void start() override;
    void stop() override;

protected:
    TaskSuperAim(Slot pos, FruitSuper* super) : _pos(pos), _super(super) {}

    /// Hands the board's touches to that state, and lets the tutorial go on.
    void askPlayer(const Ref<FieldState>& state);
    /// Queues the removal of the super behind what is queued already, and the fall after all of it.
    void queueSuperRemoval();
    void endAim();

    const Slot _pos;
    FruitSuper* const _super; ///< the board keeps it
};

} // namespace game
