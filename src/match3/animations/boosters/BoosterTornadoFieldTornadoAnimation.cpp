/*
 * Lets a tornado figure carry a fruit. attachFruit hangs it on a bone, or on the figure itself if
 * that bone is missing, and detachFruit hands it back with pivot, scale and highlight reset.
 * Detach the fruit before the figure goes if it is to live on.
 */
#include "match3/animations/boosters/BoosterTornadoFieldTornadoAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/elements/Fruit.h"

namespace game {

namespace {

constexpr BoosterFigure::Art TORNADO{TesselAtlas::ATLAS_BOOSTER_TORNADO, TesselAtlas::SKELETON_BOOSTER_TORNADO,
                                     "BoosterTornadoBodyShow", "BoosterTornadoBodyIdle"};
constexpr const char* CARRYING_BONE = "Fake";

} // namespace

BoosterTornadoFieldTornadoAnimation::BoosterTornadoFieldTornadoAnimation() : BoosterFigure(TORNADO) {}

void BoosterTornadoFieldTornadoAnimation::attachFruit(Fruit& fruit) {
    _fruit = &fruit;
    // With the pivot in the middle of its cell, the fruit hangs and turns about its centre.
    fruit.setPivot(HALF_CELL, HALF_CELL);
    fruit.setPosition(0, 0);
    if (Bone* holder = bone(CARRYING_BONE))
        holder->setDisplay(&fruit);
    else
        add(&fruit);
}

Fruit* BoosterTornadoFieldTornadoAnimation::detachFruit() {
    if (!_fruit)
        return nullptr;
    if (Bone* holder = bone(CARRYING_BONE))
        holder->setDisplay(nullptr);
    // The position is not restored, so the caller has to place the fruit.
    _fruit->setPivot(0, 0);
    _fruit->setScale(1);
    _fruit->setFruitScale(1);
    _fruit->unHighlight();
    return std::exchange(_fruit, nullptr);
}

void BoosterTornadoFieldTornadoAnimation::playHide(OnComplete onHidden) {
    playAction("BoosterTornadoBodyHide", std::move(onHidden));
}

} // namespace game
