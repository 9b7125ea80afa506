/*
 * Decides which slots the frozen arrow may be aimed at. Each hover rebuilds the list of suitable
 * slots in the hovered row and the next, and useBooster() sends that list with the aimed slot, so
 * it is the last hover that counts.
 */
#include "match3/specials/boosters/frozen/FieldStateFrozenArrow.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "match3/board/FruitField.h"
#include "match3/specials/boosters/BoosterAnimationBase.h"
#include "match3/specials/boosters/BoosterEvent.h"

namespace game {

bool FieldStateFrozenArrow::isAvaliableForAction(Slot slot) const {
    if (!slot)
        return false;
    const Slot edge(0, slot.y());
    const Cell* edgeCell = field()->getCellAt(edge);
    // The way is tested from column 0 of the slot's own row; the edge slot itself has no way to
    // test.
    if ((slot != edge && !field()->isDoorOpen(edge, slot)) || field()->isCloseDoorsArea(slot) ||
        (edgeCell && edgeCell->isCloseDoor(NEAR_LEFT)))
        return false;
    return FieldStateBooster::isAvaliableForAction(slot);
}

void FieldStateFrozenArrow::onTouchHover(Slot slot) {
    _highliteCells.clear();
    for (const int row : {slot.y(), slot.y() + 1}) {
        Log::add(concat("SELECT ROW: ", row));
        // An unsuitable slot is left out, but the walk goes on to the end of the row.
        for (Slot inRow(0, row); inRow; inRow = inRow + NEAR_RIGHT)
            if (isAvaliableForAction(inRow))
                _highliteCells.push_back(inRow);
    }
    presenter().startAnimateFocusCell(slot);
}

void FieldStateFrozenArrow::useBooster(Slot slot) {
    Log::add(concat("HIGHT light count: ", _highliteCells.size()));
    activate();
    dispatch(BoosterEvent(BoosterEvent::USE_FROZEN_ARROW, slot, _highliteCells));
}

} // namespace game
