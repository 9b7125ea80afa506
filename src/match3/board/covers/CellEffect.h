#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "rules/Slot.h"

#include <string>

namespace game {

/// Something that lies on a cell instead of standing in it: a chain, fog, maple leaves, ice or a door. Its origin is
/// the cell's top-left corner. The cell keeps it in its place, routes hits to it and forgets it when it dies; the
/// board's layer that it lies in owns it.
class CellEffect : public Sprite {
protected:
    /// With this many moves or seconds left, or fewer, a count must not be on its way when the level is judged.
    static constexpr int LAST_STEPS = 3;

    /// Whether some goal still takes that code.
    static bool isGoal(int code);
    static bool isLimitNear();

    /// In board pixels.
    Point center() const { return {x() + HALF_CELL, y() + HALF_CELL}; }
    /// Adds the picture of that name in the middle of the cell. None when the packs lack it.
    Ref<DisplayObject> addImage(const std::string& name);
    /// Puts a burst or a flight above all that is on the board; `place` is in board pixels.
    static void showAbove(const Ref<Sprite>& animation, Point place);
};

} // namespace game
