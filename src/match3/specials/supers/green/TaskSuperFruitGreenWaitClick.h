#pragma once

#include "match3/specials/supers/TaskSuperAim.h"
#include "match3/specials/supers/green/SuperGreenAnimation.h"

#include <optional>

namespace game {

struct SuperElementEvent;

/// The green super: the player taps a cell on one of its eight rays, and that ray is hit up to the edge of the board,
/// a closed door or a jewel. In the winner bonus chance chooses. A super without any ray is only removed.
class TaskSuperFruitGreenWaitClick : public TaskSuperAim {
public:
    static constexpr double BASE_DELAY_MS = 10000; ///< the longest that the hits wait for the leaves

    TaskSuperFruitGreenWaitClick(Slot pos, FruitSuper* super) : TaskSuperAim(pos, super) {}
    void start() override;
    void stop() override;

    /// Whether the target is a cell that no door keeps from the super.
    static bool canStrike(Slot from, Slot target);
    /// None for a target on no ray, and for the super's own cell.
    static std::optional<Direction> rayThrough(Slot from, Slot target);

private:
    bool hasRay() const;
    std::vector<Slot> checkAvailableCells() const;
    void touchRandom();
    void onTouchCell(SuperElementEvent& event);
    void aimAt(Slot target);
    void strike(Direction way);
    void queueRay(Direction way);
    void giveUp();

    Ref<SuperGreenAnimation> _picker;
};

} // namespace game
