#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/Slot.h"

namespace game {

class Fruit;
class FruitField;

/// Marks a cell for a rule about elements that enter or leave the board. Generators make elements; the other ids are
/// only marks that other rules read.
class Spawn {
public:
    explicit Spawn(int id) : _id(id) {}

    int id() const { return _id; }
    bool isGenerator() const;
    /// A generator of this kind gets the first word when its cell is empty: no piece falls into it.
    bool isRune() const { return !isOneOf(_id, SPAWN, SPAWN_STAMP, SPAWN_SPIRIT); }

    /// The element that the level allows at `target` now, not yet placed. None: the caller takes an ordinary piece.
    Ref<Fruit> getElement(const FruitField& field, bool chained, Slot target) const;

private:
    int _id;
};

} // namespace game
