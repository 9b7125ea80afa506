/*
 * Judges which swaps of neighbouring elements count as moves, by trying them on a MatchGrid copy
 * while the field itself is only read. Each public function builds its own grid, so an answer
 * holds for the board as it stood at the call. The two searches walk pairs of a slot and its right
 * or lower neighbour through one SwapTester; this works because every trial swap is undone before
 * the next one begins.
 */
#include "match3/search/Suggest.h"

#include "engine/base/Random.h"
#include "match3/board/FruitField.h"
#include "match3/search/MatchGrid.h"

namespace game::Suggest {
namespace {

/// From every element these two cover each pair of neighbours once.
constexpr Direction SWAP_DELTAS[] = {NEAR_RIGHT, NEAR_BOTTOM};

/// Tries swaps on one copy of the board.
class SwapTester {
public:
    explicit SwapTester(const FruitField& field)
        : _field(field), _grid(field, MatchGrid::Scope::OpenAreas), _hasReadyMatch(_grid.firstThreeLine()) {}

    // isPair dereferences both elements untested, so it is asked only after isFree has passed both
    // slots.
    bool canSwap(Slot a, Slot b) { return isFree(a) && isFree(b) && (isPair(a, b) || makesMatch(a, b)); }

    bool isMove(Slot a, Slot b) {
        return !_field.isCloseDoorsArea(a) && !_field.isCloseDoorsArea(b) && canSwap(a, b) && _field.isDoorOpen(a, b);
    }

    std::vector<Fruit*> hintFor(Slot a, Slot b) {
        if (isPair(a, b))
            return {_field.getFruitAt(a), _field.getFruitAt(b)};
        // Only for a pair that isMove has accepted: without a line after the swap, the pattern
        // read below would be null.
        _grid.swap(a, b);
        const MatchGrid::Placement line = _grid.firstThreeLine();
        _grid.swap(a, b);
        std::vector<Fruit*> fruits;
        for (GridPoint offset : line.pattern->coordinates()) {
            const Slot slot = line.corner + offset;
            // The field was never swapped, so the element that would land on a still stands on b.
            // With a = (3,4), b = (4,4) and a line down from (3,4), the hint names the elements at
            // (4,4), (3,5) and (3,6).
            fruits.push_back(_field.getFruitAt(slot == a ? b : slot == b ? a : slot));
        }
        return fruits;
    }

private:
    bool isFree(Slot slot) const { return _field.canSwap(slot) && !_field.isWhiteCell(slot); }

    bool isPair(Slot a, Slot b) const {
        const Fruit& first = *_field.getFruitAt(a);
        const Fruit& second = *_field.getFruitAt(b);
        return first.canActivatePairWith(second) || second.canActivatePairWith(first);
    }

    /// Any three-line on the board counts; where none was ready, a new one runs through a swapped slot.
    bool makesMatch(Slot a, Slot b) {
        _grid.swap(a, b);
        // With a match ready beforehand the whole grid is searched, so a swap that breaks the only
        // line and makes none is refused.
        const bool found = _hasReadyMatch ? static_cast<bool>(_grid.firstThreeLine())
                                          : _grid.hasThreeLineThrough(a) || _grid.hasThreeLineThrough(b);
        _grid.swap(a, b);
        return found;
    }

    const FruitField& _field;
    // Has to stay declared before _hasReadyMatch, whose initial value is read from it.
    MatchGrid _grid;
    bool _hasReadyMatch;
};

} // namespace

bool hasCombinations(const FruitField& field) {
    return static_cast<bool>(MatchGrid(field, MatchGrid::Scope::OpenAreas).firstThreeLine());
}

bool canSwapFruits(const FruitField& field, const Fruit* first, const Fruit* second) {
    return first && second && SwapTester(field).canSwap(first->slot(), second->slot());
}

std::vector<Fruit*> searchPotentialComboFruits(const FruitField& field, bool seeded) {
    SwapTester tester(field);
    std::array slots = ALL_SLOTS;
    // The first move in shuffled order wins, and the search stops there.
    shuffle(slots, seeded ? eng::random : effectRandom);
    for (Slot slot : slots)
        for (Direction way : SWAP_DELTAS)
            if (tester.isMove(slot, slot + way))
                return tester.hintFor(slot, slot + way);
    return {};
}

std::vector<Move> allMoves(const FruitField& field) {
    SwapTester tester(field);
    std::vector<Move> moves;
    for (Slot slot : ALL_SLOTS)
        for (Direction way : SWAP_DELTAS)
            if (tester.isMove(slot, slot + way))
                moves.push_back({slot, slot + way});
    return moves;
}

} // namespace game::Suggest
