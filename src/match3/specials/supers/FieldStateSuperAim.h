#pragma once

#include "engine/base/Geometry.h"
#include "match3/board/FieldState.h"
#include "rules/Slot.h"

namespace eng {
class TouchEvent;
}

namespace game {

class LevelScreen;

/// What the input states of the blue and the green super share: a cursor, every touch on the screen, and taps. A tap
/// is a touch that begins on any cell, and counts for the cell on which it ends.
class FieldStateSuperAim : public FieldState {
public:
    void start(FruitField& field) override;
    void destroy() override;

protected:
    /// Where a finger or the mouse is.
    struct Pointer {
        Point onStage;
        bool overBoard = false;
        Slot slot; ///< none unless it is over a cell
        bool hovers = false;
    };

    /// `tapEvent` is the `SuperElementEvent` that `apply` sends.
    FieldStateSuperAim(int superType, const char* tapEvent) : _superType(superType), _tapEvent(tapEvent) {}

    virtual void onPointer(const Pointer& pointer) = 0;
    virtual void onTap(Slot slot) = 0;

    /// In stage coordinates. A cursor that is gone is shown again.
    void moveCursor(Point point);
    /// Hands a cell to the task, and tells the tutorial.
    void apply(Slot slot);

private:
    void addFruitCursor();
    void onTouch(TouchEvent& event);

    const int _superType;
    const char* const _tapEvent;
    LevelScreen* _screen = nullptr;
    int _finger = 0; ///< that of the last touch; another may rest on the board
    Slot _touchBegin;
};

} // namespace game
