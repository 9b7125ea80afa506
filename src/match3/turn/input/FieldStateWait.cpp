#include "match3/turn/input/FieldStateWait.h"

#include "engine/input/TouchEvent.h"
#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/input/FieldEvent.h"

#include <cmath>

namespace game {

namespace {

/// On a shorter way a slow finger trembles more than it moves, and a tap slips anywhere.
bool hasDirection(Point way) {
    constexpr double LEAST = CELL_WIDTH / 8.0;
    return way.length() > LEAST;
}

} // namespace

void FieldStateWait::start(FruitField& field) {
    FieldState::start(field);
    PlayedLevel::instance()->panel()->boosters().unlockBoosters();
    field.on(TouchEvent::TOUCH, this, &FieldStateWait::onTouch);
}

void FieldStateWait::destroy() {
    field()->setFocusCell({});
    field()->off(TouchEvent::TOUCH, this, &FieldStateWait::onTouch);
    FieldState::destroy();
}

void FieldStateWait::onTouch(TouchEvent& event) {
    FruitField* board = field();
    if (!board)
        return; // ended by an earlier listener of this very event
    if (const Touch* began = event.touch(board, TouchPhase::Began)) {
        _finger = began->id;
        _start = pos(*began, board);
        onTouchBegin(board->localCoordsToXY(_start));
    } else if (const Touch* ended = event.touch(board, TouchPhase::Ended, _finger)) {
        onTouchEnd(slotMeant(pos(*ended, board)));
    } else if (const Touch* moved = event.touch(board, TouchPhase::Moved, _finger)) {
        const Point finger = pos(*moved, board);
        if (hasDirection(finger - _start))
            onTouchMove(slotMeant(finger));
    }
}

/// Whoever leaves the cell means the neighbour on that side. The cell under the finger does not tell: by the next frame
/// a flick is beyond the neighbour, and near a corner it brushes another.
Slot FieldStateWait::slotMeant(Point finger) const {
    const Slot touched = field()->localCoordsToXY(finger);
    const Point way = finger - _start;
    if (touched == _touchBegin || !hasDirection(way))
        return touched;
    if (std::abs(way.x) > std::abs(way.y))
        return _touchBegin + (way.x < 0 ? NEAR_LEFT : NEAR_RIGHT);
    return _touchBegin + (way.y < 0 ? NEAR_TOP : NEAR_BOTTOM);
}

void FieldStateWait::onTouchBegin(Slot slot) {
    _touchBegin = canPick(slot) ? slot : Slot();
    _isReadyToSwap = isTogether(_touchBegin, _focusCell);
    if (_touchBegin && !_isReadyToSwap)
        select(_touchBegin == _focusCell ? Slot() : _touchBegin);
}

void FieldStateWait::onTouchMove(Slot slot) {
    if (canSwapInto(slot) && isTogether(_touchBegin, slot))
        askToSwap(std::exchange(_touchBegin, Slot()), slot);
}

void FieldStateWait::onTouchEnd(Slot slot) {
    if (!canSwapInto(slot))
        return;
    if (isTogether(_touchBegin, slot))
        askToSwap(_touchBegin, slot);
    else if (slot == _touchBegin && _isReadyToSwap)
        askToSwap(_focusCell, slot);
}

bool FieldStateWait::canPick(Slot slot) const {
    return field()->canSwap(slot) && !field()->isCloseDoorsArea(slot);
}

bool FieldStateWait::canSwapInto(Slot slot) const {
    return canPick(slot) && !field()->getFruitAt(slot)->isStatic();
}

void FieldStateWait::select(Slot slot) {
    _focusCell = slot;
    field()->setFocusCell(slot);
}

void FieldStateWait::askToSwap(Slot from, Slot to) {
    dispatch(FieldEvent(FieldEvent::WANT_SWAP_BALLS, {field()->getFruitAt(from), field()->getFruitAt(to)}));
}

} // namespace game
