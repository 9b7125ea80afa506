#pragma once

#include "rules/Slot.h"

#include <optional>
#include <vector>

namespace game {

class FlyingCell;
class Fruit;
class FruitField;

/// One platform during one turn: a lead cell with its followers, and the steps that it has still to make.
class Platforma {
public:
    /// True for a slot that holds a cell, or that a platform has reserved.
    using CollisionMap = SlotMap<bool>;

    Platforma(FlyingCell& lead, bool movesThisTurn);

    bool isMoving() const { return _direction.has_value(); }
    bool sharesCellWith(const Platforma& other) const;

    // One step, in this order.
    /// Notes where its cells are and what rides on them.
    void beginStep();
    /// Trades its slots in the map for those that it is heading for, when they are free.
    bool tryReserve(CollisionMap& map);
    bool isReserved() const { return _reserved; }
    /// Draws it with its elements on the way, from 0 to 1.
    void show(double progress) const;
    /// Moves it in the board's slots and takes the next target. True when it has docked against cells or left them.
    bool arrive(FruitField& field);

private:
    struct Part {
        FlyingCell* cell;
        Slot slot; ///< at the beginning of the step
        Fruit* rider = nullptr;
    };

    void nextDirection();
    void mark(CollisionMap& map, GridPoint shift, bool taken) const;
    bool movePart(FruitField& field, const Part& part) const;
    FlyingCell& lead() const { return *_parts.front().cell; }

    std::vector<Part> _parts; ///< the lead cell first
    int _stepsLeft;
    std::optional<GridPoint> _direction; ///< of this step; none when it moves no more in this turn
    bool _reserved = false;
};

} // namespace game
