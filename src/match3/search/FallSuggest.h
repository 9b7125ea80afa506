#pragma once

#include "match3/search/FallPlan.h"

namespace game {

class FruitField;

namespace FallSuggest {

/// Plans how the board refills, and applies the plan to its slots. The pictures still show the old layout; new
/// elements wait hidden, one cell above their entry.
FallPlan calc(FruitField& field);

} // namespace FallSuggest
} // namespace game
