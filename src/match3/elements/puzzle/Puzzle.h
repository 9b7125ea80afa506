#pragma once

#include "match3/board/fruit/StorageFruit.h"
#include "match3/elements/puzzle/PuzzleWheel.h"

#include <optional>

namespace game {

class PuzzleAnimation;
class TaskDelay;

/// A block of two by two cells with eight petals. Each faces one of the cells that touch the block, and waits for some
/// pieces of its colour to be removed there. After every move the petals turn on by one cell. Nothing hurts the block
/// itself; it is collected when its last petal is complete.
class Puzzle : public StorageFruit {
public:
    static constexpr int FRUITS_COUNT = PuzzleWheel::PLACES;
    static constexpr const char* DEFAULT_ICON = "Mosaic_counter";

    /// Reads "view" and "fruits". A petal that names several colours takes the first; one that names none is left out.
    explicit Puzzle(const Value& config);
    ~Puzzle() override;

    // The petals.
    /// Whether a piece of that colour, removed there, would feed one.
    bool waitsFor(int color, Slot slot) const { return hungryPetal(color, slot).has_value(); }
    void burnNear(const NearHit& hit) override;
    /// One step clockwise. They face their new cells when the turn has been played.
    void rotate();

    void damage(const Hit&) override {}
    int bonusSuperScore() const override;
    double collectScale() const override { return 0.25; }

private:
    void draw() override;
    std::optional<int> hungryPetal(int color, Slot slot) const;
    void vanish();
    void onHidden();
    Point goalPoint() const;

    const int _view;
    PuzzleWheel::Petals _petals;
    int _rotationIndex = 0; ///< steps that the petals have completed, within a round

    Ref<PuzzleAnimation> _body;
    Ref<PuzzleWheel> _wheel;
    Ref<Tween> _turn;
    Ref<TaskDelay> _wait; ///< holds the cascade while it vanishes
};

} // namespace game
