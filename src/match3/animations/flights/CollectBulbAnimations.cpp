/*
 * Flashes a cell and sends a small picture of its colour to a goal. Arrival on the stage runs
 * build, which starts the flash, the popping scale and the flight together. The flight's end runs
 * land, which calls back, and the bounce after it disposes of the whole. When the atlas is missing
 * only the flash plays, and destroyMatch finishes instead. All tweens and timers have this object
 * as owner.
 */
#include "match3/animations/flights/CollectBulbAnimations.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/animation/Emitter.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/flashes/Match3Animation.h"
#include "match3/animations/flights/ParticleList.h"

#include <array>

namespace game {

namespace {

/// The bulb's first scale, two as it pops out and three as it lands.
constexpr std::array SCALES = {0.2, 1.5, 1.0, 2.0, 0.9, 1.0};
constexpr int POP_STEPS = 2;
constexpr int BOUNCE_STEPS = 3;

// 0.6 * 0.3 = 0.18 seconds, the time for a distance of 0.
constexpr double SHORTEST_FLIGHT = CollectBulbAnimations::TARGET_MOVE_DELAY * 0.3;
constexpr double SECONDS_PER_PIXEL = 0.7 / 1000;
// Two whole turns, so the bulb arrives upright and the reset to 0 in land shows no jump.
constexpr double SPIN = 4 * PI;
constexpr int GHOSTS = 2;
constexpr double FIRST_GHOST_ALPHA = 0.3;

} // namespace

CollectBulbAnimations::CollectBulbAnimations(int fruitType, int color, Point landingPoint, OnComplete onComplete)
    : _rank(rankFromType(fruitType)), _color(color), _landingPoint(landingPoint), _onComplete(std::move(onComplete)) {}

// The scheduler would keep the smoke of a flight that was dropped without being disposed.
CollectBulbAnimations::~CollectBulbAnimations() {
    if (_smoke)
        _smoke->leaveScheduler();
}

void CollectBulbAnimations::made() {
    on(ADDED_TO_STAGE, this, &CollectBulbAnimations::build);
}

void CollectBulbAnimations::build() {
    // Build must run once: a second run would add another flash and bulb and convert the landing
    // point again.
    off(ADDED_TO_STAGE, this, &CollectBulbAnimations::build);
    _match = make<Match3Animation>(_rank, _color, OnComplete([this] { destroyMatch(); }, this));
    _match->setY(-Match3Animation::BURST_Y);
    add(_match);

    const Atlas* atlas = TesselAssets::instance().getAtlas(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45);
    if (!atlas) {
        if (_onComplete)
            Log::w("No fly animation");
        // _target stays null here, which tells destroyMatch to call back and dispose.
        return;
    }
    const std::string word = colorWord(_color, COLOR_YELLOW);
    // Converted only now, because the place on the stage is not known before. From here on the
    // point is relative to the origin, where the bulb starts.
    _landingPoint = toLocal(_landingPoint);
    _bulbTexture = atlas->get(word + "Target");
    _smoke = ParticleList::smoke(atlas->get(word + "Smoke"));
    add(_smoke);
    _target = addBulb();
    _target->setScale(takeScale());
    stepScale(POP_STEPS, false);
    fly();
}

// Without the art of the flight the flash is all there is to wait for.
void CollectBulbAnimations::destroyMatch() {
    _match->dispose();
    if (_target)
        return;
    // Before dispose, which would drop the callback uncalled.
    std::exchange(_onComplete, {})();
    dispose();
}

Ref<Image> CollectBulbAnimations::addBulb() {
    auto bulb = make<Image>(_bulbTexture);
    bulb->centerPivot();
    add(bulb);
    return bulb;
}

// After a very short flight popping and bouncing overlap, and take their scales in turns.
double CollectBulbAnimations::takeScale() {
    return _scalesTaken < SCALES.size() ? SCALES[_scalesTaken++] : 1;
}

// Each step starts the next when it is done. Popping takes 2 * 0.2 = 0.4 seconds and bouncing 3 *
// 0.2 = 0.6.
void CollectBulbAnimations::stepScale(int steps, bool disposeAfter) {
    const auto next = [this, steps, disposeAfter] {
        if (steps > 1)
            stepScale(steps - 1, disposeAfter);
        else if (disposeAfter)
            dispose();
    };
    tween(_target, TARGET_SCALE_DELAY)->to("scale", takeScale())->onDone(next)->owner(this);
}

void CollectBulbAnimations::fly() {
    _smoke->start();
    // The scheduler drives the smoke, apart from the tweens, so it has to be taken off when the
    // flight is dropped.
    scheduler().add(_smoke);
    const auto moveSmoke = [this] {
        // Only the point of emission moves; the smoke object stays put, and so do the puffs
        // already left behind.
        _smoke->setEmitterX(_target->x());
        _smoke->setEmitterY(_target->y());
    };
    // The start is the origin, so the length of the landing point is the distance: 600 pixels take
    // 0.18 + 0.42 = 0.6 seconds.
    const double seconds = SHORTEST_FLIGHT + _landingPoint.length() * SECONDS_PER_PIXEL;
    spinToGoal(_target, seconds, "easeIn")->onUpdate(moveSmoke)->onDone([this] { land(); });
    repeatCall(
        OTHER_TARGET_ADD_DELAY, [this] { addGhost(); }, GHOSTS, this);
}

Tween* CollectBulbAnimations::spinToGoal(Image* bulb, double seconds, std::string_view curve) {
    return tween(bulb, seconds, curve)
        ->to("x", _landingPoint.x)
        ->to("y", _landingPoint.y)
        ->to("rotation", SPIN)
        ->owner(this);
}

void CollectBulbAnimations::addGhost() {
    Image* ghost = addBulb();
    // The counter rises first, so the two ghosts get 0.3 / 1 = 0.3 and 0.3 / 2 = 0.15.
    ghost->setAlpha(FIRST_GHOST_ALPHA / ++_ghosts);
    ghost->setRotation(_target->rotation());
    spinToGoal(ghost, TARGET_MOVE_DELAY, "linear")->onDone([ghost] { ghost->dispose(); });
}

void CollectBulbAnimations::land() {
    _target->setRotation(0);
    // The callback below comes at the touch, while the bounce goes on and disposes of the flight
    // at its end.
    stepScale(BOUNCE_STEPS, true);
    std::exchange(_onComplete, {})();
    _smoke->dispose();
}

void CollectBulbAnimations::dispose() {
    // Whoever disposes of the flight before it lands gets no callback.
    _onComplete.reset();
    Sprite::dispose();
}

} // namespace game
