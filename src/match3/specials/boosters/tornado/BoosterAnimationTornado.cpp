/*
 * Plays the tornado swap and moves the two elements on the board along with it. The first choice
 * lifts one element into _first; the second lifts the other into _second, flies both across, lands
 * them and then calls back. The second step needs _first, which the callback of the first step
 * fills. A call to destroy puts carried elements back and resets this state for the next use.
 */
#include "match3/specials/boosters/tornado/BoosterAnimationTornado.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

using namespace TesselAtlas;

constexpr BoosterFigure::Art TORNADO_CURSOR{ATLAS_BOOSTER_TORNADO, SKELETON_BOOSTER_TORNADO_CURSOR,
                                            "BoosterFrostCursorShow", "BoosterFrostCursorIdle"};
constexpr BoosterFocus::Look FOCUS{.atlas = ATLAS_BOOSTER_TORNADO,
                                   .lightSkeleton = SKELETON_BOOSTER_TORNADO_HIGHLITE,
                                   .shift = -5,
                                   .growCurve = "easeOut",
                                   .returnCurve = "linear",
                                   .nearLayer = &BoardLayers::animationBackLayer,
                                   .nearAlpha = 0.3,
                                   .nearBlend = Blend::Inherit};
constexpr double FIRST_SOUND_DELAY = 0.8, SECOND_SOUND_DELAY = 0.9;
constexpr double MIN_FLIGHT_TIME = 0.6;
constexpr double FLIGHT_SPEED = 500; ///< board pixels a second

} // namespace

BoosterAnimationTornado::BoosterAnimationTornado() : BoosterAnimationBase(TORNADO_CURSOR), _focus(FOCUS) {}

void BoosterAnimationTornado::startAnimateCursor(FieldCursor& cursor) {
    Log::add("addAnimations tornado");
    BoosterAnimationBase::startAnimateCursor(cursor);
}

void BoosterAnimationTornado::startAnimateFocusCell(Slot slot) {
    _focus.set(field(), slot);
}

// The cell is emptied in the cursor's callback, not at the call, so the caller has to wait for
// `onLifted` before it relies on that.
void BoosterAnimationTornado::startAnimateUseBooster1(Slot first, std::function<void()> onLifted) {
    Log::add("startAnimateUseBooster1");
    playSoundIn(FIRST_SOUND_DELAY);
    playCursor(first, "BoosterFrostCursorActionFirst", [this, first, onLifted] {
        screen().cursor().setCursorAlpha(0);
        _first = lift(first);
        onLifted();
    });
}

void BoosterAnimationTornado::startAnimateUseBooster(Slot second, std::function<void()> onSwap) {
    playSoundIn(SECOND_SOUND_DELAY);
    playCursor(second, "BoosterFrostCursorActionSecond", [this, second, onSwap] {
        _second = lift(second);
        // Both ways are equally long, so both flights take the same time and one arrival callback
        // is enough to land the pair.
        fly(_first, _second.from);
        fly(_second, _first.from, [this, onSwap] {
            land(_first, _second.from, onSwap);
            land(_second, _first.from, onSwap);
        });
    });
    unHightlightAll();
}

void BoosterAnimationTornado::destroy() {
    unHightlightAll();
    for (Tornado* tornado : {&_first, &_second}) {
        // A tornado that has already set its element down carries none, so setDown then leaves the
        // board as it is.
        if (tornado->figure)
            setDown(*tornado, tornado->from);
        *tornado = {};
    }
    _landed = 0;
    BoosterAnimationBase::destroy();
}

void BoosterAnimationTornado::playSoundIn(double seconds) {
    const auto sound = [] { SoundManager::playSound(MSound::MOVES); };
    call(seconds, sound, _use);
}

// A cell without an element still gets its tornado, which then flies empty.
BoosterAnimationTornado::Tornado BoosterAnimationTornado::lift(Slot slot) {
    const auto figure = make<BoosterTornadoFieldTornadoAnimation>();
    show(figure, field().animationLayer(), slot.center());
    if (Fruit* fruit = field().getFruitAt(slot)) {
        figure->attachFruit(*fruit);
        field().delFruit(fruit, true);
    }
    return {figure, slot};
}

/// The two curves bend the ways apart, so that the tornadoes pass each other.
void BoosterAnimationTornado::fly(const Tornado& tornado, Slot to, std::function<void()> onArrived) {
    const Point target = to.center();
    // A way of 300 pixels takes 0.6 + 300 / 500 = 1.2 seconds; even the shortest takes more than
    // 0.6.
    const double seconds = MIN_FLIGHT_TIME + (target - tornado.from.center()).length() / FLIGHT_SPEED;
    tween(tornado.figure, seconds)->to("x", target.x)->owner(_use);
    // Only this tween reports the arrival; the one for x has the same duration.
    tween(tornado.figure, seconds, "easeOut")->to("y", target.y)->onDone(std::move(onArrived))->owner(_use);
    tornado.figure->whirlAway(target.x - tornado.from.center().x, seconds);
}

void BoosterAnimationTornado::land(const Tornado& tornado, Slot slot, std::function<void()> onSwap) {
    // The tornado is captured by reference, so it must outlive the hiding. The members _first and
    // _second do; a local one would not.
    const auto onHidden = [this, &tornado, slot, onSwap] {
        setDown(tornado, slot);
        // The second landing makes the call, whichever tornado that is, so both elements are in
        // place by then. The count returns to 0 only in destroy, which therefore has to run
        // between two uses.
        if (++_landed == 2)
            onSwap();
    };
    tornado.figure->playHide(OnComplete(onHidden, _use));
}

void BoosterAnimationTornado::setDown(const Tornado& tornado, Slot slot) {
    if (Fruit* fruit = tornado.figure->detachFruit())
        field().addFruit(fruit, slot);
}

} // namespace game
