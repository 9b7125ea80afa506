/*
 * Turns touches on the screen into pointer moves and taps for a super that is being aimed. start()
 * listens on the whole level view and shows the cursor; destroy() undoes both and clears the
 * highlights. onTouch() reports through onPointer() and onTap(), and moveCursor() and apply() are
 * there for the subclasses to answer with.
 */
#include "match3/specials/supers/FieldStateSuperAim.h"

#include "engine/input/TouchEvent.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/FieldCursor.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/supers/SuperElementEvent.h"
#include "match3/specials/supers/blue/BlueCursor.h"

namespace game {

void FieldStateSuperAim::start(FruitField& field) {
    FieldState::start(field);
    _screen = PlayedLevel::instance()->panel();
    _screen->view().on(TouchEvent::TOUCH, this, &FieldStateSuperAim::onTouch);
    addFruitCursor();
}

void FieldStateSuperAim::addFruitCursor() {
    AimCursor& cursor = _screen->cursor();
    cursor.addCursor();
    // Blue gets its own cursor picture and green adds nothing to the bare cursor; another type
    // would show the piece itself.
    if (_superType == FRUIT_BLUE_S)
        cursor.getCursor()->add(make<BlueCursor>());
    else if (const Ref<Fruit> element = _superType == FRUIT_GREEN_S ? nullptr : FruitFactory::create(_superType))
        cursor.getCursor()->add(element);
}

void FieldStateSuperAim::destroy() {
    for (Fruit* fruit : field()->getAllFruits())
        fruit->unHighlight();
    _screen->cursor().removeCursor();
    field()->setFocusCell({});
    _screen->view().off(TouchEvent::TOUCH, this, &FieldStateSuperAim::onTouch);
    // Comes last, because the lines above still need field().
    FieldState::destroy();
}

void FieldStateSuperAim::onTouch(TouchEvent& event) {
    FruitField* board = field();
    if (!board)
        return; // ended by an earlier listener of this very event
    const auto slotOf = [board](const Touch* touch) { return board->localCoordsToXY(pos(*touch, board)); };

    // The finger that touched the board last takes over the aim, and its starting cell replaces
    // the earlier one.
    if (const Touch* began = event.touch(board, TouchPhase::Began)) {
        _finger = began->id;
        _touchBegin = slotOf(began);
    }
    // Prefers the aiming finger, then another touch on the board, then one elsewhere on the view.
    // In the last case the pointer still moves, but with an empty slot.
    const Touch* aiming = event.touch(board, TouchPhase::Any, _finger);
    const Touch* onBoard = aiming ? aiming : event.touch(board);
    if (const Touch* touch = onBoard ? onBoard : event.touch(&_screen->view()))
        onPointer({.onStage = {touch->x, touch->y},
                   .overBoard = onBoard != nullptr,
                   .slot = onBoard ? slotOf(touch) : Slot(),
                   .hovers = touch->phase == TouchPhase::Hover});

    // The exchange empties the starting cell, so one touch gives at most one tap. A touch that
    // began off the cells gives none.
    if (aiming && aiming->phase == TouchPhase::Ended && std::exchange(_touchBegin, Slot()))
        onTap(slotOf(aiming));
}

void FieldStateSuperAim::moveCursor(Point point) {
    if (!_screen->cursor().getCursor())
        addFruitCursor();
    _screen->cursor().changeCursor(point);
}

void FieldStateSuperAim::apply(Slot slot) {
    const Ref<Dispatcher> level = field()->dispatcher(); // the task may end this state
    dispatch(SuperElementEvent(_tapEvent, slot));
    GameScreenEvent::send(*level, GameScreenEvent::APPLY_SUPER, _superType);
}

} // namespace game
