#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class FruitField;

/// Which of the eight ways a gun or a witch gun points, and whether it turns.
class GunAim {
public:
    /// Degrees, clockwise.
    enum Angle {
        UP = 0,
        UP_RIGHT = 45,
        RIGHT = 90,
        DOWN_RIGHT = 135,
        DOWN = 180,
        DOWN_LEFT = 225,
        LEFT = 270,
        UP_LEFT = 315
    };
    static constexpr int DIRECTIONS = 8;

    /// Unless the entry says otherwise it points up, and turns. An angle between two directions takes the nearer one.
    explicit GunAim(const Value& config);

    bool rotateble() const { return _rotateble; }
    /// Eighths of a turn.
    int index() const { return _index; }
    int angle() const { return _index * STEP_DEGREES; }
    double radians() const { return _index * PI / 4; }
    Direction direction() const;

    /// One step clockwise; nothing for a fixed gun.
    void rotate();
    /// The slots from `pos` to the board's edge or to a closed door, the nearest first. Holes are among them.
    std::vector<Slot> ray(const FruitField& field, Slot pos) const;

private:
    static constexpr int STEP_DEGREES = 360 / DIRECTIONS;

    bool _rotateble;
    int _index;
};

} // namespace game
