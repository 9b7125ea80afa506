/*
 * Follows the pointer while a green super is aimed and lights the ray it is on. onPointer() asks
 * the task's rayThrough() for the direction, and the line of that direction is built once, kept,
 * and faded in and out as the pointer moves between rays. A tap is passed on as a slot, and the
 * listening task judges it.
 */
#include "match3/specials/supers/green/FieldStateSuperGreenWait.h"

#include "engine/display/ColorMatrix.h"
#include "engine/display/Stage.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/specials/supers/SuperElementEvent.h"
#include "match3/specials/supers/green/SuperGreenLightAnimation.h"
#include "match3/specials/supers/green/TaskSuperFruitGreenWaitClick.h"

namespace game {

namespace {

constexpr double LIGHT_SCALE = 1.5;
constexpr double HUE_SHIFT = 0.3;

void fade(Sprite* line, double alpha) {
    // A line may still be fading the other way; without this both tweens would pull at its alpha.
    scheduler().removeTweens(line);
    tween(line, FieldStateSuperGreenWait::FADE_DURATION, "easeOut")->to("alpha", alpha)->owner(line);
}

} // namespace

FieldStateSuperGreenWait::FieldStateSuperGreenWait(Slot pos)
    : FieldStateSuperAim(FRUIT_GREEN_S, SuperElementEvent::GREEN_TOUCH_CELL), _pos(pos) {}

void FieldStateSuperGreenWait::start(FruitField& field) {
    FieldStateSuperAim::start(field);
    // Places the cursor at once, before the pointer first moves.
    moveCursor(stage().pointer());
}

void FieldStateSuperGreenWait::destroy() {
    // A bare pointer to one of the layers disposed below, so it is cleared first.
    _shownLine = nullptr;
    for (const Line& line : std::exchange(_lines, {}))
        line.layer->dispose();
    FieldStateSuperAim::destroy();
}

void FieldStateSuperGreenWait::onPointer(const Pointer& pointer) {
    moveCursor(pointer.onStage);
    const auto way = TaskSuperFruitGreenWaitClick::rayThrough(_pos, pointer.slot);
    // Off the rays or over a closed door the last line stays lit.
    if (!way || field()->isCloseDoorsArea(pointer.slot))
        return;
    Sprite* line = lineAlong(*way);
    // Moves along the same ray must not restart its fade.
    if (line == _shownLine)
        return;
    if (Sprite* before = std::exchange(_shownLine, line))
        fade(before, 0);
    fade(line, ACTIVE_ALPHA);
}

void FieldStateSuperGreenWait::onTap(Slot slot) {
    if (slot)
        apply(slot);
}

Sprite* FieldStateSuperGreenWait::lineAlong(Direction way) {
    for (const Line& line : _lines)
        if (line.way == way)
            return line.layer;
    _lines.push_back({way, drawLine(way)});
    field()->animationLayer()->add(_lines.back().layer);
    return _lines.back().layer;
}

Ref<Sprite> FieldStateSuperGreenWait::drawLine(Direction way) const {
    const auto hue = make<ColorMatrix>();
    hue->hue(HUE_SHIFT);
    const auto line = make<Sprite>();
    line->setBlend(Blend::Add);
    line->setFilter(hue);
    // Starts unseen, as onPointer() fades it in.
    line->setAlpha(0);
    // A closed door or the edge ends the line, while a white cell or one that cannot be struck
    // just leaves a gap in it.
    for (Slot slot = _pos; slot && field()->isDoorOpen(_pos, slot); slot = slot + way) {
        if (field()->isWhiteCell(slot) || !TaskSuperFruitGreenWaitClick::canStrike(_pos, slot))
            continue;
        const auto light = make<SuperGreenLightAnimation>();
        // Set before the light is shown, so that it does not remove itself after its first run.
        light->keepShining();
        light->setScale(LIGHT_SCALE);
        light->setPosition(slot.center());
        line->add(light);
    }
    return line;
}

} // namespace game
