#pragma once

#include "rules/Slot.h"

#include <vector>

namespace game {

/// A place that the wave of two swapped supers passes, on the board or off it, and the way in which it pushes there.
struct WavePoint {
    GridPoint pos;
    Direction direction;
};

/// The border of the box around the pair, in the order in which it is drawn.
using WaveRing = std::vector<WavePoint>;

/// The rings around two neighbours, the nearest first. The last ones may lie wholly off the board. None unless both
/// slots are given.
std::vector<WaveRing> waveRings(Slot first, Slot second);

} // namespace game
