/*
 * Turns type codes, given or drawn by the board's generator, into elements. Both random makers go
 * through create(), so they share its handling of failures.
 */
#include "match3/board/fruit/FruitFactory.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"

namespace game::FruitFactory {

Ref<Fruit> create(int fruitType, const Value& config) {
    // An unknown code gives none silently; only an exception from makeOfKind is logged, and it
    // does not reach the caller.
    const ElementKind* kind = ElementKind::madeBy(fruitType);
    try {
        return kind ? makeOfKind(*kind, fruitType, config) : nullptr;
    } catch (const std::exception& error) {
        Log::e("FruitFactory - create [", fruitType, ";", rankFromType(fruitType), ";", colorFromType(fruitType), "]",
               error);
        return nullptr;
    }
}

Ref<Fruit> randomFruit(const FruitField& field, bool noAmulets) {
    return create(field.generator().getRandomFruitType(false, noAmulets));
}

Ref<Fruit> randomStampFruit(const FruitField& field, bool noAmulets) {
    return create(field.generator().getRandomStampFruitType(noAmulets));
}

} // namespace game::FruitFactory
