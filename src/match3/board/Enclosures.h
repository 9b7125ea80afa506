#pragma once

#include "rules/Slot.h"

namespace game {

class BoardGrid;

/// For each slot that door lines enclose, the colour of its area; none elsewhere. Every line counts, open or closed.
/// This is no flood fill: level authors rely on what four straight walks and the runs in each row find.
SlotMap<int> findEnclosures(const BoardGrid& grid);

} // namespace game
