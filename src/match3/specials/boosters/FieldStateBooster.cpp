/*
 * Turns taps on the board into a booster's target. A tap passes from onTouch to onTouchBegin,
 * which stores the cell, has it highlighted and offers the apply button; APPLY_BOOSTER then hands
 * the stored cell to useBooster of the derived state. The presenter draws the focus and is
 * prepared in start, before the listeners are added.
 */
#include "match3/specials/boosters/FieldStateBooster.h"

#include "engine/input/TouchEvent.h"
#include "match3/board/FruitField.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/FieldCursor.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/BoosterAnimationBase.h"

namespace game {

LevelScreen& FieldStateBooster::screen() {
    return *PlayedLevel::instance()->panel();
}

BoosterAnimationBase& FieldStateBooster::presenter() const {
    return *BoosterAnimationBase::getBoosterAnim(_boosterId);
}

/// The cursor follows the taps unseen; the presenter shows it when it strikes.
void FieldStateBooster::start(FruitField& field) {
    FieldState::start(field);
    screen().cursor().addCursor();
    // Must precede startAnimateCursor: init destroys what the presenter still holds, which would
    // include a cursor figure attached earlier.
    presenter().init();
    if (FieldCursor* cursor = screen().cursor().getCursor())
        presenter().startAnimateCursor(*cursor);
    screen().cursor().setCursorAlpha(0);
    screen().view().on(TouchEvent::TOUCH, this, &FieldStateBooster::onTouch);
    screen().view().on(GameScreenEvent::APPLY_BOOSTER, this, &FieldStateBooster::onApplyBooster);
}

void FieldStateBooster::destroy() {
    // Comes first, as it still needs the field to find the glowing element.
    unHightlightAll();
    field()->setFocusCell({});
    dispose(); // it hears nothing more, and nobody hears it
    FieldState::destroy();
}

bool FieldStateBooster::isAvaliableForAction(Slot slot) const {
    const Cell* cell = field()->getCellAt(slot);
    // Cell and element must both agree; an empty cell is judged alone, and a slot without a cell
    // is refused.
    return cell && cell->canInteractWithBooster(_boosterId) &&
           (!cell->fruit() || cell->fruit()->canInteractWithBooster(_boosterId));
}

bool FieldStateBooster::canTarget(Slot slot) const {
    return isAvaliableForAction(slot) && !field()->isCloseDoorsArea(slot);
}

void FieldStateBooster::onTouch(TouchEvent& event) {
    const Touch* touch = event.touch(field(), TouchPhase::Began);
    if (!touch || cancelMovingCursor)
        return;
    screen().cursor().changeCursor({touch->x, touch->y});
    if (FieldCursor* cursor = screen().cursor().getCursor())
        cursor->setScale(screen().fieldScale());
    onTouchBegin(field()->localCoordsToXY(pos(*touch, field())));
}

void FieldStateBooster::onTouchBegin(Slot slot) {
    // A refused tap leaves the earlier target and its highlight in place.
    if (!canTarget(slot))
        return;
    _currentCell = slot;
    onTouchHover(slot);
    screen().boosters().showApplyButton();
}

void FieldStateBooster::onTouchHover(Slot slot) {
    if (slot == _highliteCell)
        return;
    unHightlightAll();
    // Stored only after unHightlightAll, which resets it. A second tap on the same cell then
    // returns early above and does not restart the focus.
    _highliteCell = slot;
    presenter().startAnimateFocusCell(slot);
    if (Fruit* element = field()->getOccupant(slot); element && !field()->getCellAt(slot)->isDarkness())
        element->doHighlight();
}

void FieldStateBooster::unHightlightAll() {
    if (Fruit* element = field()->getOccupant(std::exchange(_highliteCell, {})))
        element->unHighlight();
    presenter().unHightlightAll();
}

void FieldStateBooster::onApplyBooster() {
    // The cell is tested again, since it may have changed between the tap and the button.
    if (_currentCell && isAvaliableForAction(_currentCell))
        useBooster(_currentCell);
    // The button has closed the panel, without which the player could neither apply nor cancel.
    if (field() && !_boosterActivated)
        dropTarget();
}

void FieldStateBooster::activate() {
    _boosterActivated = cancelMovingCursor = true;
    screen().boosters().lockBoosterItemByWaiting(_boosterId);
}

void FieldStateBooster::dropTarget() {
    // With both cells forgotten, a new tap on the same cell counts as a fresh target and shows its
    // focus again.
    _currentCell = {};
    unHightlightAll();
    screen().boosters().showPanelApply();
}

} // namespace game
