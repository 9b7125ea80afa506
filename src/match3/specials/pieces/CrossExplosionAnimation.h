#pragma once

#include "rules/Slot.h"

namespace game {

class Fruit;
class FruitField;

/// The explosion of a cross piece. It strikes ring by ring along the four arms, ahead of everything that is queued; an
/// arm ends before a closed door and after a jewel, and leaps over holes. Nobody waits for it: it lives on in its
/// tasks.
class CrossExplosionAnimation {
public:
    CrossExplosionAnimation(FruitField& field, Slot centre, int color, Fruit* exploder)
        : _field(field), _centre(centre), _color(color), _exploder(exploder) {}

    void play() const;

private:
    FruitField& _field;
    Slot _centre;
    int _color;
    Fruit* _exploder;
};

} // namespace game
