/*
 * Places one snowflake image behind the cursor with a random offset, turn, size and lifetime, then
 * leaves it to two tweens. One spins it; the other lifts and shrinks it and disposes of it at the
 * end.
 */
#include "match3/specials/boosters/frozen/BoosterFrozenCursorFX.h"

#include "engine/base/Random.h"
#include "engine/display/Sprite.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"

#include <cmath>

namespace game {

namespace {

constexpr int SCATTER = 10;
constexpr double DEGREE = PI / 180;
constexpr double SPIN = 90 * DEGREE;
constexpr double MELTED_SCALE = 0.1;

/// Both ends can come.
double drawWhole(int min, int max) {
    // The added 1 is what lets max come up: for 2 to 6 the draw is scaled by 5, so 0.9 gives 2 +
    // floor(4.5) = 6.
    return min + std::floor(effectRandom() * (max - min + 1));
}

} // namespace

void BoosterFrozenCursorFX::generate() {
    const DisplayObject* cursor = _cursor.get();
    if (!cursor || !cursor->parent())
        return;
    const Ref<Image> flake = findImage("SnowFlakeShort");
    if (!flake)
        return;
    flake->centerPivot();
    flake->setPosition(cursor->position() + Point{drawWhole(-SCATTER, SCATTER), drawWhole(-SCATTER, SCATTER)});
    flake->setRotation(drawWhole(0, 90) * DEGREE);
    flake->setScale(drawWhole(120, 150) / 100);
    flake->setTouchable(false);
    cursor->parent()->addAt(flake, cursor->parent()->indexOf(cursor));

    // Whole draws are divided down to fractions of a second: a quarter turn takes 0.2 to 0.6 s,
    // the flake's life 0.5 to 1 s.
    const double spinTime = drawWhole(2, 6) / 10;
    const double lifeTime = drawWhole(500, 1000) / 1000;
    tween(flake, spinTime)->to("rotation", flake->rotation() + SPIN)->repeat(0)->owner(flake);
    constexpr double RISE = 30;
    tween(flake, lifeTime)
        ->to("y", flake->y() - RISE)
        ->to("scaleX", MELTED_SCALE)
        ->to("scaleY", MELTED_SCALE)
        ->onDone([flake = flake.get()] { flake->dispose(); })
        ->owner(flake);
}

} // namespace game
