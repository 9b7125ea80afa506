/*
 * Finds the cells that the lightning hits by comparing every cell of the board with the aimed one.
 * A focus without a cell gives an empty list.
 */
#include "match3/specials/boosters/lightning/LightningSelection.h"

#include "match3/board/FruitField.h"

namespace game {

namespace {

/// Pieces go by their colour, plain or special; anything else by its very type.
bool isAlike(const Fruit& element, const Fruit& model) {
    if (!model.isFruit())
        return element.fruitType() == model.fruitType();
    // Gradation counts as well, so two pieces of one colour but of different gradation are not
    // alike.
    return element.isFruit() && element.color() == model.color() && element.gradation() == model.gradation();
}

bool isStruck(const Cell& cell, const Cell& aimed) {
    // Aiming at leaves selects by leaves alone: the checks for shield and element below are
    // skipped.
    if (aimed.isMaple())
        return cell.isMaple();
    if (cell.isShielded())
        return false;
    const Fruit* element = cell.fruit();
    return element && aimed.fruit() && element->canInteractWithBooster(BOOSTER_LIGHTING) &&
           isAlike(*element, *aimed.fruit());
}

} // namespace

std::vector<Slot> lightningSelection(const FruitField& field, Slot focus) {
    std::vector<Slot> struck;
    if (const Cell* aimed = field.getCellAt(focus))
        for (const Cell* cell : field.getAllCells())
            if (!field.isCloseDoorsArea(cell->slot()) && isStruck(*cell, *aimed))
                struck.push_back(cell->slot());
    return struck;
}

} // namespace game
