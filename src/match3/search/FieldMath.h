#pragma once

#include "match3/search/Combination.h"

#include <vector>

namespace game {

class FruitField;

namespace FieldMath {

inline constexpr bool FAST_SEARCH = true;

/// The ready matches. Five-lines come first, then L, T, four and three, each column by column; an element belongs to
/// the first match that takes it. The fast search looks for three-lines only, which every match contains.
std::vector<Combination> getAllCombinations(const FruitField& field, bool fast = false);
/// The same without those in closed areas, which can neither be removed nor broken up: all that count during play.
std::vector<Combination> getOpenCombinations(const FruitField& field, bool fast = false);

} // namespace FieldMath
} // namespace game
