/*
 * Shows one tornado and carries a board element inside it. attachFruit takes the element in,
 * whirlAway tilts the figure and spins the element during a flight, and detachFruit undoes these
 * changes and hands the element back. The carried pointer links these calls: it is null before the
 * first and after the last, and an empty tornado can fly too.
 */
#include "match3/specials/boosters/tornado/BoosterTornadoFieldTornadoAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/fruit/Fruit.h"

#include <algorithm>

namespace game {

namespace {

constexpr BoosterFigure::Art TORNADO{TesselAtlas::ATLAS_BOOSTER_TORNADO, TesselAtlas::SKELETON_BOOSTER_TORNADO,
                                     "BoosterTornadoBodyShow", "BoosterTornadoBodyIdle"};
constexpr const char* CARRYING_BONE = "Fake";
// A flight of 1.2 seconds gives 1.2 * 1.3 = 1.56, which is rounded to 2 whole turns.
constexpr double TURNS_PER_SECOND = 1.3;
constexpr double LEAN = 0.2;
constexpr double BREEZE_INTERVAL = 0.07;
constexpr Point FOOT{0, 58};

} // namespace

BoosterTornadoFieldTornadoAnimation::BoosterTornadoFieldTornadoAnimation() : BoosterFigure(TORNADO) {}

void BoosterTornadoFieldTornadoAnimation::attachFruit(Fruit& fruit) {
    _fruit = &fruit;
    // With the pivot in the middle of the cell, the element hangs centred on its holder.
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
    _fruit->setPivot(0, 0);
    _fruit->setScale(1);
    _fruit->setFruitScale(1);
    if (Sprite* picture = _fruit->container()) {
        // The spin may still be running. Its tweens go first, or they would turn the picture again
        // after the reset.
        scheduler().removeTweens(picture);
        picture->setRotation(0);
    }
    _fruit->unHighlight();
    return std::exchange(_fruit, nullptr);
}

void BoosterTornadoFieldTornadoAnimation::whirlAway(double wayX, double seconds) {
    // Half a cell to the right leans by 0.1, a whole cell or more by 0.2; ways to the left give
    // the same with a minus.
    const double lean = std::clamp(wayX / CELL_WIDTH, -1.0, 1.0) * LEAN;
    Tween* straighten = tween(this, seconds / 2, "easeInOut")->to("rotation", 0)->owner(this);
    tween(this, seconds / 2, "easeInOut")->to("rotation", lean)->next(straighten)->owner(this);

    const auto leaveBreeze = [this] { Flourish::show("Breeze", position() + FOOT); };
    // For 1.2 seconds this makes 17 puffs.
    repeatCall(BREEZE_INTERVAL, leaveBreeze, toInt32(seconds / BREEZE_INTERVAL), this);

    // Whole turns, so that it is set down upright.
    if (Sprite* picture = _fruit ? _fruit->container() : nullptr)
        tween(picture, seconds, "easeInOut")
            ->to("rotation", 2 * PI * roundHalfUp(seconds * TURNS_PER_SECOND))
            ->owner(picture);
}

void BoosterTornadoFieldTornadoAnimation::playHide(OnComplete onHidden) {
    playAction("BoosterTornadoBodyHide", std::move(onHidden));
}

} // namespace game
