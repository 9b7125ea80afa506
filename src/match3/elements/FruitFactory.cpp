/*
 * Makes elements from type codes by handing each code to the kind that knows it; the random
 * variants only choose the code through the level's generator.
 */
#include "match3/elements/FruitFactory.h"

#include "core/log/Log.h"
#include "match3/rules/LevelParams.h"

namespace game::FruitFactory {

Ref<Fruit> create(int fruitType, const Value& config) {
    const ElementKind* kind = ElementKind::madeBy(fruitType);
    // Callers must expect null. A code without a kind gives it silently, and a kind that throws
    // gives it with a log entry.
    try {
        return kind ? kind->make(fruitType, config) : nullptr;
    } catch (const std::exception& error) {
        Log::e("FruitFactory - create [", fruitType, ";", rankFromType(fruitType), ";", colorFromType(fruitType), "]",
               error);
        return nullptr;
    }
}

Ref<Fruit> randomFruit(const LevelParams& level, bool noAmulets) {
    return create(level.generator.getRandomFruitType(false, noAmulets));
}

Ref<Fruit> randomStampFruit(const LevelParams& level, bool noAmulets) {
    return create(level.generator.getRandomStampFruitType(noAmulets));
}

} // namespace game::FruitFactory
