#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class FieldStateBooster;

/// One use of a booster, between two moves and itself no move. The task holds the turn while the player aims and the
/// booster strikes; then it queues the effect and reports "boosterUsed", which takes the booster from the stock.
///
/// Until the target is applied a skip cancels it, and a pause has the aiming begin anew. After that it plays to its
/// end.
class TaskBoosterBase : public Task {
public:
    /// None for an id that is no booster of the board.
    static Ref<TaskBoosterBase> create(int boosterId);

    int boosterId() const { return _boosterId; }
    Role role() const override { return Role::Booster; }
    void start() override;
    void stop() override;

protected:
    explicit TaskBoosterBase(int boosterId);

    /// The booster's targeting state, whose events the task already listens to.
    virtual Ref<FieldStateBooster> makeState() = 0;
    /// From now on the use cannot be cancelled. False when that was so before.
    bool commit();
    static std::string describe(Slot slot);

    // The effect.
    void addHit(Slot slot);
    /// One for each goal piece that lies open beside the cells that are hit.
    void addBonusCounters(const std::vector<Slot>& hit, bool alsoUnderWholeChains = true);
    void reportUsed();

private:
    const int _boosterId;
    bool _startedBefore = false;
};

} // namespace game
