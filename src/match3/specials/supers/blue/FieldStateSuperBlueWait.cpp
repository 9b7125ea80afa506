/*
 * Turns pointer moves and taps over the board into a highlight, a cursor position and the touch
 * event of a blue super. Moves and taps both go through canInteract(), so a piece lights up under
 * the same rule by which a tap counts. The task that listens applies its own limits on top.
 */
#include "match3/specials/supers/blue/FieldStateSuperBlueWait.h"

#include "match3/board/FruitField.h"
#include "match3/specials/supers/SuperElementEvent.h"

namespace game {

FieldStateSuperBlueWait::FieldStateSuperBlueWait()
    : FieldStateSuperAim(FRUIT_BLUE_S, SuperElementEvent::BLUE_TOUCH_CELL) {}

void FieldStateSuperBlueWait::start(FruitField& field) {
    FieldStateSuperAim::start(field);
    moveCursor(boardCenter());
}

bool FieldStateSuperBlueWait::canInteract(Slot slot) {
    const FruitField* board = FruitField::current();
    const Cell* cell = board ? board->getCellAt(slot) : nullptr;
    if (!cell || board->isCloseDoorsArea(slot))
        return false;
    // Darkness comes before the look at the piece, so a dark cell can be aimed at whatever it
    // holds, even nothing.
    if (cell->isDarkness())
        return true;
    const Fruit* fruit = cell->fruit();
    if (!fruit || (fruit->isRune() && fruit->rank() != BUTTERFLY))
        return false;
    return !isOneOf(fruit->fruitType(), BASKET, GUN_WITCH, BEE_HIVE, PUZZLE, AMULET_1, AMULET_2);
}

void FieldStateSuperBlueWait::onPointer(const Pointer& pointer) {
    moveCursor(pointer.overBoard ? pointer.onStage : boardCenter());
    if (pointer.hovers)
        highlight(pointer.slot);
}

void FieldStateSuperBlueWait::onTap(Slot slot) {
    highlight({});
    if (canInteract(slot))
        apply(slot);
}

Point FieldStateSuperBlueWait::boardCenter() const {
    // The end cell belongs to the field, hence the extra one: for columns 0 to 8, (0 + 8 + 1) *
    // 0.5 gives 4.5 cells, the middle of nine.
    return field()->toGlobal((field()->getFieldStart() + field()->getFieldEnd() + GridPoint{1, 1}).corner() * 0.5);
}

void FieldStateSuperBlueWait::highlight(Slot slot) {
    // The new slot is stored while the old one is read, so an empty slot just clears the light.
    if (Fruit* before = field()->getFruitAt(std::exchange(_highlighted, slot)))
        before->unHighlight();
    if (Fruit* fruit = field()->getFruitAt(slot); fruit && canInteract(slot))
        fruit->doHighlight();
}

} // namespace game
