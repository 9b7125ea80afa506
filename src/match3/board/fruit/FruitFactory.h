#pragma once

#include "engine/formats/Value.h"
#include "match3/board/fruit/Fruit.h"

namespace game {

/// The one place where a type code becomes an element. Whoever drops an element instead of putting it on the board
/// disposes it, so that the level does not go on counting it.
namespace FruitFactory {

/// None for a code that names no element, and, logged, when the element cannot be made.
Ref<Fruit> create(int fruitType, const Value& config = {});

/// `config` is the element's entry in the level, or undefined. Throws when that is unusable.
Ref<Fruit> makeOfKind(const ElementKind& kind, int code, const Value& config);

// What the board's generator draws; none when it can draw nothing.
Ref<Fruit> randomFruit(const FruitField& field, bool noAmulets = false);
Ref<Fruit> randomStampFruit(const FruitField& field, bool noAmulets = false);

} // namespace FruitFactory
} // namespace game
