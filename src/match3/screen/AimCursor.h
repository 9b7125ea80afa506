#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "rules/Slot.h"

namespace game {

class FieldCursor;
class LevelScreen;

/// The cursor with which boosters and supers are aimed, on top of the level screen. There is one at a time; without
/// one, moving it does nothing.
class AimCursor {
public:
    explicit AimCursor(LevelScreen& screen);
    ~AimCursor();

    /// An empty one, which the booster or the super fills.
    void addCursor();
    void removeCursor();
    FieldCursor* getCursor() const { return _cursor; }

    void setCursorAlpha(double alpha);
    /// Follows the finger, from cell to cell on the board.
    void changeCursor(Point point);
    void setCursorPos(Slot slot);

private:
    LevelScreen& _screen;
    Ref<FieldCursor> _cursor;
};

} // namespace game
