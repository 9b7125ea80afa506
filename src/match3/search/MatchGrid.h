#pragma once

#include "match3/search/CombinationPattern.h"

#include <cstdint>

namespace game {

class FruitField;

/// What the board looks like to the search for matches: one byte a slot, equal where elements match each other. A
/// search tries swaps and claims cells on this copy, so the board itself never changes.
class MatchGrid {
public:
    /// A pattern, laid on the board.
    struct Placement {
        const CombinationPattern* pattern = nullptr;
        Slot corner;

        explicit operator bool() const { return pattern != nullptr; }
    };

    /// Nothing can be removed in a closed area, so in play a match that lies there has to wait for its doors.
    enum class Scope { WholeBoard, OpenAreas };

    MatchGrid(const FruitField& field, Scope scope);

    /// Calls `found(corner)` for each match of a pattern, column by column, until it answers true.
    template <class Found>
    bool scan(const CombinationPattern& pattern, Found found) const {
        for (int x = 0; x + pattern.width <= FIELD_MAX_SIZE; ++x)
            for (int y = 0; y + pattern.height <= FIELD_MAX_SIZE; ++y)
                if (matches(pattern, x + FIELD_MAX_SIZE * y) && found(Slot(x, y)))
                    return true;
        return false;
    }
    /// Upright ones first.
    Placement firstThreeLine() const;
    bool hasThreeLineThrough(Slot slot) const;

    /// Of two slots whose cells allow a swap.
    void swap(Slot a, Slot b);
    /// Takes the element out of all further matches.
    void claim(Slot slot) { _keys[slot.index()] = NO_KEY; }

private:
    static constexpr std::uint8_t NO_KEY = 0;

    bool matches(const CombinationPattern& pattern, int corner) const {
        const std::uint8_t key = _keys[corner + indexOf(pattern.cells[0])];
        return key != NO_KEY && key == _keys[corner + indexOf(pattern.cells[1])] && matchesWhole(pattern, corner);
    }
    bool matchesWhole(const CombinationPattern& pattern, int corner) const;
    bool doorsAllow(const CombinationPattern& pattern, Slot corner) const;
    static int indexOf(GridPoint offset) { return offset.x + FIELD_MAX_SIZE * offset.y; }

    const FruitField& _field;
    Scope _scope;
    std::uint8_t _keys[FIELD_MAX_CELLS] = {};
    bool _spirits[FIELD_MAX_CELLS] = {};
};

} // namespace game
