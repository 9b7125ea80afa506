#include "match3/search/FieldMath.h"

#include "match3/board/FruitField.h"
#include "match3/search/MatchGrid.h"

namespace game::FieldMath {
namespace {

std::vector<Combination> search(const FruitField& field, MatchGrid::Scope scope, bool fast) {
    constexpr size_t THREE_LINES = 2;
    std::vector<Combination> found;
    MatchGrid grid(field, scope);
    const auto patterns = fast ? CombinationPattern::all().first(THREE_LINES) : CombinationPattern::all();
    for (auto pattern = patterns.rbegin(); pattern != patterns.rend(); ++pattern) {
        grid.scan(*pattern, [&](Slot corner) {
            found.emplace_back(*pattern, corner, field.getFruitAt(corner + pattern->cells[0])->color());
            for (Slot slot : found.back().cellsCoordinates)
                grid.claim(slot);
            return false;
        });
    }
    return found;
}

} // namespace

std::vector<Combination> getAllCombinations(const FruitField& field, bool fast) {
    return search(field, MatchGrid::Scope::WholeBoard, fast);
}

std::vector<Combination> getOpenCombinations(const FruitField& field, bool fast) {
    return search(field, MatchGrid::Scope::OpenAreas, fast);
}

} // namespace game::FieldMath
