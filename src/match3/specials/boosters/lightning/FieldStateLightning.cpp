/*
 * Turns touches into the lightning's aim and strike. Hovering moves the presenter's focus, a touch
 * on a cell that cannot be targeted clears it, and an apply sends the selected cells out in one
 * event.
 */
#include "match3/specials/boosters/lightning/FieldStateLightning.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "match3/board/FruitField.h"
#include "match3/specials/boosters/BoosterEvent.h"
#include "match3/specials/boosters/lightning/BoosterAnimationThunder.h"

namespace game {

void FieldStateLightning::onTouchBegin(Slot slot) {
    if (!canTarget(slot))
        unHightlightAll();
    FieldStateBooster::onTouchBegin(slot);
}

/// Any cell of a large element stands for the one that holds it.
void FieldStateLightning::onTouchHover(Slot slot) {
    const Fruit* element = field()->getOccupant(slot);
    presenter().startAnimateFocusCell(element && !field()->getCellAt(slot)->isMaple() ? element->slot() : slot);
}

void FieldStateLightning::useBooster(Slot slot) {
    // The presenter's selection decides what is struck; `slot` only travels along as the event's
    // target.
    std::vector<Slot> struck = BoosterAnimationThunder::instance().getSelectedCells();
    Log::add(concat("HIGHT light count: ", struck.size()));
    if (struck.empty())
        return;
    activate();
    dispatch(BoosterEvent(BoosterEvent::USE_LIGHTNING, slot, std::move(struck)));
}

} // namespace game
