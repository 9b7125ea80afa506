/*
 * Handles the touches for the tornado's two choices. The first apply stores its cell in
 * _cellFirstPos and announces it; after that, an apply on another cell announces the pair, and one
 * on the stored cell cancels the booster.
 */
#include "match3/specials/boosters/tornado/FieldStateTornado.h"

#include "match3/board/FruitField.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/BoosterEvent.h"

namespace game {

bool FieldStateTornado::isAvaliableForAction(Slot slot) const {
    // The first cell is empty once its element is lifted, yet it must stay selectable, as it is
    // the way to cancel.
    return isFirst(slot) || FieldStateBooster::isAvaliableForAction(slot);
}

void FieldStateTornado::onTouchBegin(Slot slot) {
    if (isFirst(slot))
        dropTarget();
    else
        FieldStateBooster::onTouchBegin(slot);
}

void FieldStateTornado::useBooster(Slot slot) {
    if (!_cellFirstPos)
        chooseFirst(slot);
    else if (isFirst(slot))
        PlayedLevel::instance()->cancelBooster(BOOSTER_TORNADO);
    else
        chooseSecond(slot);
}

void FieldStateTornado::chooseFirst(Slot slot) {
    _boosterActivated = true;
    _cellFirstPos = slot;
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::BOOSTER_USED_STEP_1, BOOSTER_TORNADO);
    if (!field())
        return; // a listener opened a dialog
    dispatch(BoosterEvent(BoosterEvent::USE_TORNADO1, slot));
    screen().boosters().hideCancelButton();
}

void FieldStateTornado::chooseSecond(Slot slot) {
    activate();
    unHightlightAll();
    // The first choice comes first in the list; the task reads the two cells by index.
    dispatch(BoosterEvent(BoosterEvent::USE_TORNADO2, slot, {_cellFirstPos, slot}));
}

} // namespace game
