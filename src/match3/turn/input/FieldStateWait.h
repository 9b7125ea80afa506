#pragma once

#include "match3/board/FieldState.h"
#include "rules/Slot.h"

namespace eng {
class TouchEvent;
}

namespace game {

/// Turns a drag into a neighbour, or a tap on a piece and then on its neighbour, into a `FieldEvent`.
class FieldStateWait : public FieldState {
public:
    void start(FruitField& field) override;
    void destroy() override;

private:
    void onTouch(TouchEvent& event);
    Slot slotMeant(Point finger) const;
    void onTouchBegin(Slot slot);
    void onTouchMove(Slot slot);
    void onTouchEnd(Slot slot);
    bool canPick(Slot slot) const;
    bool canSwapInto(Slot slot) const;
    void select(Slot slot);
    void askToSwap(Slot from, Slot to);

    int _finger = 0;             ///< that of the present touch
    Point _start;                ///< where it began, in board pixels
    Slot _touchBegin;            ///< the cell there, if a swap may start from it
    Slot _focusCell;             ///< selected by an earlier tap
    bool _isReadyToSwap = false; ///< the present touch began next to the selected cell
};

} // namespace game
