#include "match3/search/MatchGrid.h"

#include "match3/board/FruitField.h"

namespace game {
namespace {

const CombinationPattern& rowOfThree() {
    return CombinationPattern::all()[0];
}

const CombinationPattern& columnOfThree() {
    return CombinationPattern::all()[1];
}

} // namespace

MatchGrid::MatchGrid(const FruitField& field, Scope scope) : _field(field), _scope(scope) {
    constexpr int KEYS_PER_GRADATION = COLOR_AMULET + 1;
    for (Slot slot : ALL_SLOTS) {
        const Fruit* fruit = field.getFruitAt(slot);
        const Cell* cell = field.getCellAt(slot);
        if (!fruit || !cell || !cell->canMatch() || !fruit->canMatch() || fruit->color() == COLOR_NONE)
            continue;
        _keys[slot.index()] = static_cast<std::uint8_t>(fruit->color() + KEYS_PER_GRADATION * fruit->gradation());
        _spirits[slot.index()] = fruit->isSpirit();
    }
}

MatchGrid::Placement MatchGrid::firstThreeLine() const {
    Placement first;
    for (const CombinationPattern* pattern : {&columnOfThree(), &rowOfThree()}) {
        if (scan(*pattern, [&](Slot corner) { return static_cast<bool>(first = {pattern, corner}); }))
            break;
    }
    return first;
}

bool MatchGrid::hasThreeLineThrough(Slot slot) const {
    for (const CombinationPattern* pattern : {&columnOfThree(), &rowOfThree()}) {
        for (GridPoint offset : pattern->coordinates()) {
            const Slot corner = slot + -offset;
            if (corner + pattern->cells[2] && matches(*pattern, corner.index()))
                return true;
        }
    }
    return false;
}

void MatchGrid::swap(Slot a, Slot b) {
    std::swap(_keys[a.index()], _keys[b.index()]);
    std::swap(_spirits[a.index()], _spirits[b.index()]);
}

/// Spirits alone make no match.
bool MatchGrid::matchesWhole(const CombinationPattern& pattern, int corner) const {
    const std::uint8_t key = _keys[corner + indexOf(pattern.cells[0])];
    bool onlySpirits = true;
    for (GridPoint offset : pattern.coordinates()) {
        if (_keys[corner + indexOf(offset)] != key)
            return false;
        onlySpirits &= _spirits[corner + indexOf(offset)];
    }
    return !onlySpirits && (!_field.hasDoors() || doorsAllow(pattern, Slot::fromIndex(corner)));
}

/// No closed line crosses an arm, and the cells lie all inside closed areas or all outside.
bool MatchGrid::doorsAllow(const CombinationPattern& pattern, Slot corner) const {
    for (const CombinationPattern::Arm& arm : pattern.usedArms())
        if (!_field.isDoorOpen(corner + arm.first, corner + arm.last))
            return false;
    const bool inside = _field.isCloseDoorsArea(corner + pattern.cells[0]);
    for (GridPoint offset : pattern.coordinates())
        if (_field.isCloseDoorsArea(corner + offset) != inside)
            return false;
    return !inside || _scope == Scope::WholeBoard;
}

} // namespace game
