/*
 * Builds and undoes the highlight around an aimed cell. Setting a focus first clears the one
 * before, so at most one is held at a time. Elements return by tweens that outlast the clearing,
 * while the lights vanish at once.
 */
#include "match3/specials/boosters/BoosterFocus.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

namespace {

constexpr double SET_FOCUS_TWEEN_TIME = 0.5;
constexpr double FOCUS_SCALE = 1.2;
constexpr double FOCUS_LIGHT_ALPHA = 0.5;

// These tweens have no target, so that nobody who takes over the element removes them half way. All last equally long:
// of two that overlap, the later has the last word.

void scaleTo(Fruit* fruit, double scale, const char* curve) {
    // The lambdas hold a bare pointer, so the element owns the tween that uses it.
    tween(nullptr, SET_FOCUS_TWEEN_TIME, curve)
        ->to([fruit] { return fruit->fruitScale(); }, [fruit](double value) { fruit->setFruitScale(value); }, scale)
        ->owner(fruit);
}

void shiftTo(Fruit* fruit, Point offset, const char* curve) {
    Sprite* inner = fruit->container();
    if (!inner)
        return;
    // A pivot moves the picture the opposite way, hence the minus signs: the offset (5, 0) leads
    // to pivotX -5 and draws the element 5 pixels to the right.
    tween(nullptr, SET_FOCUS_TWEEN_TIME, curve)
        ->to([inner] { return inner->pivotX(); }, [inner](double x) { inner->setPivotX(x); }, -offset.x)
        ->to([inner] { return inner->pivotY(); }, [inner](double y) { inner->setPivotY(y); }, -offset.y)
        ->owner(inner);
}

} // namespace

void BoosterFocus::set(FruitField& field, Slot slot) {
    clear();
    // If the old focus held this same element, its way back to 1 has just begun; this later tween
    // overrides it.
    if ((_grown = field.getFruitAt(slot)))
        scaleTo(_grown, FOCUS_SCALE, _look.growCurve);
    for (const Direction way : CLOCKWISE) {
        const Slot near = slot + way;
        if (Fruit* neighbor = field.getFruitAt(near)) {
            shiftTo(neighbor, {way.x * _look.shift, way.y * _look.shift}, "easeOut");
            _shifted.push_back(neighbor);
        }
        // Lights depend on the cell and not on an element, so an empty cell can be lit too.
        if (!field.isNoneCell(near) && !field.isWhiteCell(near))
            addLight((field.*_look.nearLayer)(), near, _look.nearAlpha, _look.nearBlend);
    }
    addLight(field.animationBackLayer(), slot, FOCUS_LIGHT_ALPHA, Blend::Inherit);
}

void BoosterFocus::clear() {
    if (_grown)
        scaleTo(std::exchange(_grown, nullptr), 1, "linear");
    releaseNeighbors(_look.returnCurve);
    for (const Ref<Sprite>& light : std::exchange(_lights, {}))
        light->dispose();
}

void BoosterFocus::releaseNeighbors(const char* curve) {
    // The list is emptied here, so a clear that follows does not send the neighbours back a second
    // time.
    for (Fruit* neighbor : std::exchange(_shifted, {}))
        shiftTo(neighbor, {}, curve);
}

void BoosterFocus::addLight(Sprite* layer, Slot slot, double alpha, Blend blend) {
    const auto light = make<ArmatureAnimation>(_look.atlas, _look.lightSkeleton);
    light->setPosition(slot.center());
    light->setAlpha(alpha);
    light->setBlend(blend);
    layer->add(light);
    _lights.push_back(light);
}

} // namespace game
