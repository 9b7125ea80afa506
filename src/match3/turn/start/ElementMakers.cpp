// The class of every element. It stands above the board, which knows them only as `Fruit`.
#include "engine/base/Error.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/elements/amulets/GoldAmulet.h"
#include "match3/elements/balls/Ball.h"
#include "match3/elements/basket/Box.h"
#include "match3/elements/bees/Bee.h"
#include "match3/elements/bees/Beehive.h"
#include "match3/elements/bees/Honeycomb.h"
#include "match3/elements/bombs/Bomb.h"
#include "match3/elements/butterflies/Butterfly.h"
#include "match3/elements/chests/Chest.h"
#include "match3/elements/clouds/Cloud.h"
#include "match3/elements/clouds/ColoredCloud.h"
#include "match3/elements/doors/DoorButton.h"
#include "match3/elements/flowers/Flower.h"
#include "match3/elements/flowers/Rune.h"
#include "match3/elements/frogs/Frog.h"
#include "match3/elements/guns/Gun.h"
#include "match3/elements/guns/GunWitch.h"
#include "match3/elements/jewels/Jewel.h"
#include "match3/elements/puzzle/Puzzle.h"
#include "match3/elements/spirits/SpiritFruit.h"
#include "match3/elements/stamps/StampFruit.h"
#include "match3/elements/voodoo/Voodoo.h"
#include "match3/specials/pieces/SpecialPieces.h"
#include "match3/specials/supers/FruitSuper.h"

namespace game {
namespace {

// Makers, named after what the constructor of the class takes.
template <class Kind>
Ref<Fruit> ofNothing(int, const Value&) {
    return make<Kind>();
}
template <class Kind>
Ref<Fruit> ofCode(int code, const Value&) {
    return make<Kind>(code);
}
template <class Kind>
Ref<Fruit> ofColor(int code, const Value&) {
    return make<Kind>(colorFromType(code));
}
template <class Kind>
Ref<Fruit> ofCodeAndColor(int code, const Value&) {
    return make<Kind>(code, colorFromType(code));
}
template <class Kind>
Ref<Fruit> ofConfig(int, const Value& config) {
    return make<Kind>(config);
}
template <class Kind>
Ref<Fruit> ofCodeAndConfig(int code, const Value& config) {
    return make<Kind>(code, config);
}
template <class Kind>
Ref<Fruit> ofCodeColorAndConfig(int code, const Value& config) {
    return make<Kind>(code, colorFromType(code), config);
}

/// `config` is the element's entry in the level, or undefined. Throws when that is unusable.
using Maker = Ref<Fruit> (*)(int code, const Value& config);

/// The class of each `ElementKind`, by the kind's first code.
constexpr std::pair<int, Maker> MAKERS[] = {
    {RANK_NONE, ofCodeAndColor<Fruit>},
    {RANK_TIME, ofCodeAndColor<Fruit>},
    {RANK_GRADATION2, ofCodeAndColor<Fruit>},
    {RANK_GRADATION3, ofCodeAndColor<Fruit>},
    {RANK_STAMP, ofCodeAndColor<StampFruit>},
    {RANK_4H, ofColor<FruitLineH>},
    {RANK_4V, ofColor<FruitLineV>},
    {RANK_L, ofColor<FruitCross>},
    {RANK_T, ofColor<FruitBomb>},
    {RANK_S, ofColor<FruitSuper>},
    {RANK_BOMB, ofCodeColorAndConfig<Bomb>},
    {RANK_FROG, ofColor<Frog>},
    {SPIRIT, ofCodeAndColor<SpiritFruit>},
    {AMULET_1, ofCode<GoldAmulet>},
    {RUNE_AIR, ofCode<Rune>},
    {RUNE_WATER, ofCode<Rune>},
    {RUNE_FIRE, ofCode<Rune>},
    {RUNE_EARTH, ofCode<Rune>},
    {BUTTERFLY, ofCode<Butterfly>},
    {CHEST, ofCodeAndConfig<Chest>},
    {CLOUD_1, ofCode<Cloud>},
    {CLOUD_3, ofCode<Cloud>},
    {COLORED_CLOUD, ofCode<ColoredCloud>},
    {FLOWERS, ofCode<Flower>},
    {JEWEL_1_1, ofCode<Jewel>},
    {VOODOO, ofNothing<Voodoo>},
    {HONEYCOMB, ofNothing<Honeycomb>},
    {BEE, ofConfig<Bee>},
    {BEE_HIVE, ofConfig<Beehive>},
    {PUZZLE, ofConfig<Puzzle>},
    {BALL, ofConfig<Ball>},
    {GUN, ofConfig<Gun>},
    {GUN_WITCH, ofConfig<GunWitch>},
    {BASKET, ofConfig<Box>},
    {DOOR_BUTTON_1, ofCodeAndConfig<DoorButton>},
};

} // namespace

Ref<Fruit> FruitFactory::makeOfKind(const ElementKind& kind, int code, const Value& config) {
    for (const auto& [firstCode, maker] : MAKERS)
        if (firstCode == kind.codes.first)
            return maker(code, config);
    throw Error("no class for this kind");
}

} // namespace game
