#pragma once

#include "rules/Slot.h"

#include <functional>

namespace game {

class Fruit;

/// A blast on a slot next to it throws a piece outward, over the others, and it bursts where it lands. Only its picture
/// moves. `onLanded` does not come when the piece is disposed before.
void blowAway(Fruit& piece, Slot blast, std::function<void()> onLanded = {});

} // namespace game
