#pragma once

#include "rules/Slot.h"

#include <vector>

namespace game {

class FruitField;

/// The cells that the lightning strikes when it is aimed at `focus`, in slot order: all under maple leaves if that one
/// is, otherwise all that show an element like the one there. Nothing in a closed area is struck.
std::vector<Slot> lightningSelection(const FruitField& field, Slot focus);

} // namespace game
