#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

namespace game {

/// Lets one fog, chosen at random, spread to a neighbour, and waits until the new one has faded in.
class TaskGenerateFog : public Task {
public:
    void start() override;

private:
    /// None when every fog is hemmed in.
    static Slot chooseTarget();
    void addFog(Slot slot);
    void shuffleIfStuck();
};

} // namespace game
