/*
 * Presents the fireball: a cursor with a trail, the focus on the aimed cell, and an element that
 * heats up and trembles when the aim rests on it. Focusing a cell starts a delay of half a second,
 * after which the heating begins; each new focus, unHightlightAll and destroy stop it. The delay
 * and the tremble share the owner _heating, so dropping that one object ends both.
 */
#include "match3/specials/boosters/fireball/BoosterAnimationFireball.h"

#include "assets/TesselAtlas.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/screen/FieldCursor.h"
#include "ui/effects/SafeBlendMode.h"

namespace game {

namespace {

using namespace TesselAtlas;

constexpr BoosterFigure::Art FIREBALL_CURSOR{ATLAS_BOOSTER_FIREBALL, SKELETON_BOOSTER_FIREBALL_CURSOR,
                                             "BoosterFireCursorShow", "BoosterFireCursorIdle"};
constexpr BoosterFocus::Look FOCUS{.atlas = ATLAS_BOOSTER_FIREBALL,
                                   .lightSkeleton = SKELETON_BOOSTER_FIREBALL_HIGHLITE,
                                   .shift = 5,
                                   .growCurve = "linear",
                                   .returnCurve = "easeOut",
                                   .nearLayer = &BoardLayers::animationLayer,
                                   .nearAlpha = 0.2,
                                   .nearBlend = SafeBlendMode::ADD};
constexpr double FLAME_ALPHA = 0.9;
constexpr double HEATING_DELAY_MS = 500;
constexpr double JITTER_TIME = 0.05;
constexpr double JITTER_SHIFTS[] = {-2, -1, 1, 2};

} // namespace

BoosterAnimationFireball::BoosterAnimationFireball() : BoosterAnimationBase(FIREBALL_CURSOR), _focus(FOCUS) {}

void BoosterAnimationFireball::startAnimateCursor(FieldCursor& cursor) {
    BoosterAnimationBase::startAnimateCursor(cursor);
    if (Bone* flame = _cursor->bone("BoosterFire"); flame && flame->display())
        flame->display()->setAlpha(FLAME_ALPHA);
    // The trail hangs on the screen's cursor and not on the figure, so destroy has to end it
    // separately.
    _trail = make<BoosterFireballCursorFX>();
    _trail->attachTo(&cursor);
}

void BoosterAnimationFireball::startAnimateFocusCell(Slot slot) {
    stopHeating();
    _focus.set(field(), slot);
    // A fresh owner for each focus, so the delay of an earlier cell cannot heat its element later.
    _heating = make<Object>();
    const auto heat = [this, slot] { startHeating(slot); };
    after(HEATING_DELAY_MS, heat, _heating);
}

void BoosterAnimationFireball::unHightlightAll() {
    stopHeating();
    _focus.clear();
}

void BoosterAnimationFireball::startAnimateUseBooster(Slot target, std::function<void()> onComplete) {
    playCursor(target, "BoosterFireCursorAction", std::move(onComplete));
    // Only the neighbours go back; the grown element and the lights stay until the focus is
    // cleared.
    _focus.releaseNeighbors("linear");
}

void BoosterAnimationFireball::destroy() {
    unHightlightAll();
    if (const auto trail = std::exchange(_trail, nullptr))
        trail->destroy();
    BoosterAnimationBase::destroy();
}

void BoosterAnimationFireball::startHeating(Slot slot) {
    // Looked up after the delay, so it is whatever element is in the slot by then, or none.
    _heatingFruit = field().getFruitAt(slot);
    if (!_heatingFruit)
        return;
    _heatingFruit->playHeatingIdle();
    jitter();
}

void BoosterAnimationFireball::stopHeating() {
    // The tremble ends before the position is restored, or its tween could move the element off
    // its place again.
    discard(_heating);
    if (Fruit* fruit = std::exchange(_heatingFruit, nullptr)) {
        fruit->stopHeatingIdle();
        field().updateFruitPos(fruit);
    }
}

void BoosterAnimationFireball::jitter() {
    // Measured from the slot's corner and not from the present position, so the shifts never add
    // up: the element stays within 2 pixels of its place on each axis.
    const Point to = _heatingFruit->slot().corner() + Point{drawShift(), drawShift()};
    // Each tween starts the next when done, and the chain runs until _heating is discarded.
    tween(_heatingFruit, JITTER_TIME)->to("x", to.x)->to("y", to.y)->onDone([this] { jitter(); })->owner(_heating);
}

/// Never the same twice in a row.
double BoosterAnimationFireball::drawShift() {
    int index = _prevShiftIndex;
    // Both axes draw from this one sequence, so x and y of a step differ as well. A draw of 0.6
    // gives 0.6 * 4 = 2.4, index 2 and shift 1; if index 2 was the last, it draws again.
    while (index == _prevShiftIndex)
        index = static_cast<int>(effectRandom() * std::size(JITTER_SHIFTS));
    _prevShiftIndex = index;
    return JITTER_SHIFTS[index];
}

} // namespace game
