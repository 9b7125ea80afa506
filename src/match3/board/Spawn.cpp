/*
 * Makes the piece that a generator cell puts on the board, if the level wants one now. getElement
 * picks a maker by the mark's id. Each maker asks the level's Generator, the level data or the
 * goals whether its kind is due, and gives null when it is not. The generator and the field are
 * only read here, and the new piece is handed back unplaced.
 */
#include "match3/board/Spawn.h"

#include "core/util/ArrayUtil.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"

namespace game {
namespace {

Ref<Fruit> makeSpirit(const Generator& generator) {
    if (!generator.canAddSpirit())
        return nullptr;
    // The draw leaves out amulets but not time bulbs, and may give 0. Only a plain colour can be
    // added to SPIRIT to form a code, so any other result makes no spirit.
    const int type = generator.getRandomFruitType(false, true);
    return isColor(type) ? FruitFactory::create(SPIRIT + type) : nullptr;
}

Ref<Fruit> makeButterfly(const FruitField& field) {
    if (!field.generator().canAddButterfly())
        return nullptr;
    std::vector<int> types = field.level().butterflysTypesEnabledForGeneration();
    ArrayUtil::shuffle(types);
    return types.empty() ? nullptr : FruitFactory::create(types.front());
}

Ref<Fruit> makeChest(const Generator& generator) {
    const int color = generator.getChestIfCan();
    return color != COLOR_NONE ? FruitFactory::create(CHEST + color) : nullptr;
}

/// The board holds too few of them, and the goals need more than are collected, on the board and on their way.
bool isRuneDue(const FruitField& field, int type) {
    const PlayedLevel* game = PlayedLevel::instance();
    const VictoryCondition* goals = game ? game->victoryCondition() : nullptr;
    // With a single type in the span the draw becomes a yes or no question: it gives that type, or
    // FRUIT_NONE when the board already holds enough.
    if (!goals || field.generator().getRandomRuneType({&type, 1}) == FRUIT_NONE)
        return false;
    const int onBoard = field.countFruits([type](Fruit& fruit) { return fruit.id() == type; });
    // With 10 needed, 6 collected, 2 on the board and 1 in flight, 9 < 10 allows one more; once
    // that one stands on the board, 10 < 10 stops it.
    return goals->countID(type) + onBoard + game->countInFlight(type) < goals->needID(type);
}

Ref<Fruit> makeRune(const FruitField& field, int type) {
    return isRuneDue(field, type) ? FruitFactory::create(type) : nullptr;
}

Ref<Fruit> makeBall(const FruitField& field, Slot target) {
    const BallDropEntry* road = field.level().getBallDropAt(target, SPAWN_BALL);
    return road && isRuneDue(field, BALL) ? FruitFactory::create(BALL, road->data) : nullptr;
}

} // namespace

bool Spawn::isGenerator() const {
    return isOneOf(_id, SPAWN_AIR, SPAWN_WATER, SPAWN_FIRE, SPAWN_EARTH, SPAWN, SPAWN_STAMP, SPAWN_BALL,
                   SPAWN_BUTTERFLY, SPAWN_CHEST, SPAWN_SPIRIT);
}

Ref<Fruit> Spawn::getElement(const FruitField& field, bool chained, Slot target) const {
    const Cell* cell = field.getCellAt(target);
    if (!cell || cell->isMaple())
        return nullptr;
    switch (_id) {
    case SPAWN_AIR: return makeRune(field, RUNE_AIR);
    case SPAWN_WATER: return makeRune(field, RUNE_WATER);
    case SPAWN_FIRE: return makeRune(field, RUNE_FIRE);
    case SPAWN_EARTH: return makeRune(field, RUNE_EARTH);
    case SPAWN_BALL: return makeBall(field, target);
    case SPAWN_STAMP: return FruitFactory::randomStampFruit(field, chained);
    case SPAWN_BUTTERFLY: return makeButterfly(field);
    case SPAWN_CHEST: return makeChest(field.generator());
    case SPAWN_SPIRIT: return makeSpirit(field.generator());
    // A plain SPAWN ends here too, although isGenerator counts it, so its cell gets an ordinary
    // piece from the caller.
    default: return nullptr;
    }
}

} // namespace game
