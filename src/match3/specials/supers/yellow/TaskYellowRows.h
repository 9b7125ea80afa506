#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

/// Queues the hits on the rows of a yellow super, ring by ring outward from its column, and a pause for each ring.
class TaskYellowRows : public Task {
public:
    static constexpr double ANIMATION_DELAY = 66; ///< milliseconds for each ring

    /// `offsets` say how far each line lies from the super.
    TaskYellowRows(Slot pos, std::vector<int> offsets, int initiatorType);
    void start() override;

protected:
    /// How rows and columns differ.
    struct Sweep {
        Direction along;   ///< the side that is hit first
        Direction across;  ///< from one line to the next
        int firstDistance; ///< from the middle of a line
        int disarmedRank;  ///< the line pieces on the super's row that go without their blast
    };
    virtual Sweep sweep() const { return {NEAR_RIGHT, NEAR_BOTTOM, 0, RANK_4H}; }
    /// Whether the effect gets to the middle of a line at all.
    virtual bool reachesLine(Slot middle) const;

private:
    struct Side;

    void disarmLinePieces(int rank) const;
    void hit(Side& side, int distance) const;

    Slot _pos;
    std::vector<int> _offsets;
    int _initiatorType;
};

} // namespace game
