#pragma once

#include "match3/board/FieldState.h"
#include "rules/Slot.h"

namespace eng {
class TouchEvent;
}

namespace game {

class BoosterAnimationBase;
class LevelScreen;

/// The board while a booster is aimed. A tap on a cell that the booster may target makes it the current cell and
/// brings up the screen's apply button; that button has the derived state send its `BoosterEvent`.
class FieldStateBooster : public FieldState {
public:
    void start(FruitField& field) override;
    void destroy() override;

    int boosterId() const { return _boosterId; }
    bool boosterActivated() const override { return _boosterActivated; }
    /// Whether the cell, and the element in it, let the booster aim at them.
    virtual bool isAvaliableForAction(Slot slot) const;

    bool cancelMovingCursor = false; ///< touches are ignored meanwhile

protected:
    explicit FieldStateBooster(int boosterId) : _boosterId(boosterId) {}

    // What a booster makes its own.
    /// A touch has begun on the board, on that cell or on none.
    virtual void onTouchBegin(Slot slot);
    /// Shows what the booster would do to the new current cell. Here: it is in focus, and its element glows.
    virtual void onTouchHover(Slot slot);
    /// The current cell is applied. Unless this ends in `activate`, the aiming goes on.
    virtual void useBooster(Slot slot) = 0;

    // For the derived states.
    bool canTarget(Slot slot) const;
    /// The target is final: touches are no longer heard, and the booster's button is dead until the next refresh.
    void activate();
    void unHightlightAll();
    /// There is no current cell any more: the panel shows only its cancel button.
    void dropTarget();
    BoosterAnimationBase& presenter() const;
    static LevelScreen& screen();

    bool _boosterActivated = false;

private:
    void onTouch(TouchEvent& event);
    void onApplyBooster();

    const int _boosterId;
    Slot _currentCell;
    Slot _highliteCell;
};

} // namespace game
