#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class BallAnimation;

/// A ball of wool that rolls along its road whenever the cells ahead are empty, and is collected at the road's end or
/// on an exit. A hit on it or next to it only gives it the chance to roll.
class Ball : public Fruit {
public:
    static constexpr double MOVE_TIME = 0.55; ///< seconds of a roll, however far it goes

    /// The entry's "config" is the road, beginning with the cell that the ball starts on.
    explicit Ball(const Value& config);
    ~Ball() override;

    // Rolling.
    Ref<Task> taskAfterFall() const override;
    /// The slots that it has yet to roll over, the nearest first, as far as they join and no door is closed.
    std::vector<Slot> roadAhead() const;
    /// Whether the next step is free.
    bool hasMove() const { return canGoOn() && isFree(nextSlot()); }
    /// As far as it can. The board has it there at once; its picture follows.
    void move();
    /// Ends the current task if that is a move of the balls and none of them rolls any more.
    static void tryFinishTaskMove();

    // Hits.
    void damage(const Hit&) override { askForMove(); }
    void burnNear(const NearHit&) override { askForMove(); }
    void burnNearCombination(int, const std::vector<Cell*>&) override { askForMove(); }
    bool wantDie() const override;

private:
    void askForMove() const;
    bool canGoOn() const;
    Slot slotOfStep(size_t step) const;
    Slot nextSlot() const;
    bool isFree(Slot next) const;
    void roll(std::vector<Point> way, bool toTheRight);
    void endRoll();
    void draw() override;

    std::vector<Slot> _steps; ///< the road, as the level was built
    size_t _curentStep = 0;
    bool _isMoving = false; ///< from the first look ahead until its picture has arrived
    Ref<BallAnimation> _skin;
};

} // namespace game
