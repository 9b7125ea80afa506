/*
 * Builds the picker around a green super and the leaves that follow the choice. The arrows and the
 * lights belong to the picker and go with it. The leaves are launched by free functions whose
 * timers belong to the level, so they outlive the picker and can still report that the ray is
 * covered. All directions are cell steps, turned into angles where an armature has to face along
 * them.
 */
#include "match3/specials/supers/green/SuperGreenAnimation.h"

#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/play/LevelState.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/green/SuperGreenLeafsAnimation.h"
#include "match3/specials/supers/green/SuperGreenLightAnimation.h"
#include "match3/specials/supers/green/TaskSuperFruitGreenWaitClick.h"

#include <cmath>

namespace game {

namespace {

using Arrow = SuperGreenAroundEffectAnimation;

constexpr double ARROW_DISTANCE = 0.9 * CELL_WIDTH;
// The cell width cancels out: a light three cells to the right waits 3 / 15 = 0.2 seconds.
constexpr double LIGHT_SPEED = 15 * CELL_WIDTH; ///< pixels a second, outward along a ray
constexpr double FAR_LIGHT_SCALE = 1.8;
constexpr double NEAR_LIGHT_DELAY = 0.2, NEAR_LIGHT_FADE_TIME = 0.3;
constexpr double SIDE_LIGHT_LIFE = 1.5, SIDE_LIGHT_FADE_TIME = 0.2;
constexpr double LEAF_FLIGHT_TIME = 0.5;
constexpr double GALE_SHAKE = 2;
constexpr double LEAF_STEP_MS = 20, COVER_DELAY_MS = 300;

double angleOf(Direction way) {
    return std::atan2(way.y, way.x);
}

bool isVisibleCell(Slot slot) {
    return !FruitField::current()->isNoneCell(slot) && !FruitField::current()->isWhiteCell(slot);
}

/// Left and right of a straight ray; of a diagonal one the two cells that it passes between next.
std::array<Direction, 2> sidesOf(Direction way) {
    // For (1, 1) these are (1, 0) and (0, 1); for the straight (1, 0) below they are (0, 1) and
    // (0, -1).
    if (way.x != 0 && way.y != 0)
        return {{{way.x, 0}, {0, way.y}}};
    return {{{way.y, way.x}, {-way.y, -way.x}}};
}

void showSideLight(Slot slot) {
    const auto light = make<SuperGreenLightAnimation>();
    light->setAlpha(0);
    SuperEffects::showBehind(light, slot.center());
    tween(light, SIDE_LIGHT_FADE_TIME)->to("alpha", 1)->owner(light);
    // The delay is counted from now and is longer than the fade-in, so the two alpha tweens do not
    // overlap.
    SuperEffects::fadeAway(*light, SIDE_LIGHT_FADE_TIME)->delay(SIDE_LIGHT_LIFE);
}

/// A ray to the edge of the board.
void sendGale(Slot origin, Direction way) {
    // Stays at the origin if the first step already leaves the board.
    Slot last = origin;
    while (last + way)
        last = last + way;
    Flourish::showBetween("Gale", origin.center(), last.center());
    SuperEffects::shake(origin.center(), GALE_SHAKE);
}

/// Into this slot, and step by step into those behind it. The picker is gone by then; the level owns the steps.
void launchLeaves(Slot origin, Slot slot, Direction way, const OnComplete& onCover) {
    // Past the edge the steps end. With four cells on the ray, the leaves start at 0, 20, 40 and
    // 60 ms, this point is reached at 80, and the cover is reported at 380.
    if (!slot) {
        after(COVER_DELAY_MS, onCover, levelOwner());
        return;
    }
    const auto leaves = make<SuperGreenLeafsAnimation>();
    // The leaves fly left when unturned, so they are turned by the opposite way: for a ray to the
    // right that is half a circle.
    leaves->setRotation(angleOf(-way));
    SuperEffects::show(leaves, origin.center());
    tween(leaves, LEAF_FLIGHT_TIME, "easeOut")->to("x", slot.center().x)->to("y", slot.center().y)->owner(leaves);
    for (const Direction side : sidesOf(way))
        if (isVisibleCell(slot + side))
            showSideLight(slot + side);
    // Copies everything, since this call has returned by the time the step runs.
    after(
        LEAF_STEP_MS, [=] { launchLeaves(origin, slot + way, way, onCover); }, levelOwner());
}

} // namespace

void SuperGreenAnimation::dispose() {
    // These were shown through SuperEffects, so they have to be taken away one by one here.
    for (Ref<Arrow>& arrow : _arrows)
        discard(arrow);
    discard(_lights);
    Object::dispose();
}

void SuperGreenAnimation::addAroundAnimations() {
    _lights = make<Sprite>();
    for (size_t index = 0; index < CLOCKWISE.size(); ++index) {
        // A neighbour off the board gets neither, and its place in the array stays empty, which
        // cellTouchedAnimation() checks for.
        if (_cell + CLOCKWISE[index]) {
            addArrow(index);
            addLights(CLOCKWISE[index]);
        }
    }
    // Shown at the origin, because the lights inside are placed by the board position of their
    // cells.
    SuperEffects::showBehind(_lights, {});
}

void SuperGreenAnimation::addArrow(size_t index) {
    const double angle = angleOf(CLOCKWISE[index]);
    const Ref<Arrow> arrow = _arrows[index] = make<Arrow>(Arrow::TYPE_RIGHT);
    arrow->centerPivot();
    // Has to come before the arrow is shown: on reaching the stage it takes the direction of its
    // pulse from this rotation.
    arrow->setRotation(angle);
    SuperEffects::show(arrow, _cell.center() + Point{std::cos(angle), std::sin(angle)} * ARROW_DISTANCE);
}

/// The neighbour is lit whatever it holds.
void SuperGreenAnimation::addLights(Direction way) {
    const Ref<Sprite> near = addLight(_cell + way);
    tween(near, NEAR_LIGHT_FADE_TIME, "easeOut")->to("alpha", 1)->delay(NEAR_LIGHT_DELAY)->owner(near);
    // Starts two cells away, behind the neighbour. A cell that fails the test is passed over and
    // does not end the ray.
    for (Slot slot = _cell + way * 2; slot; slot = slot + way)
        if (isVisibleCell(slot) && TaskSuperFruitGreenWaitClick::canStrike(_cell, slot))
            addLight(slot)->setScale(FAR_LIGHT_SCALE);
}

Ref<Sprite> SuperGreenAnimation::addLight(Slot slot) {
    // The delay grows with the distance, so the light seems to run outward from the super.
    const auto light = make<SuperGreenLightAnimation>((slot.center() - _cell.center()).length() / LIGHT_SPEED);
    light->setPosition(slot.center());
    _lights->add(light);
    return light;
}

void SuperGreenAnimation::cellTouchedAnimation(Direction way, OnComplete onCover) {
    for (size_t index = 0; index < CLOCKWISE.size(); ++index)
        if (_arrows[index])
            _arrows[index]->setState(CLOCKWISE[index] == way ? Arrow::STATE_SELECTED : Arrow::STATE_DISABLED);
    sendGale(_cell, way);
    // The first leaves aim at the neighbour, not at the super's own cell.
    launchLeaves(_cell, _cell + way, way, onCover);
}

} // namespace game
