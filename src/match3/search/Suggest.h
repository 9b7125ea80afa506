#pragma once

#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;
class FruitField;

/// Which swaps are moves: those that make a match, or join two supers.
namespace Suggest {

struct Move {
    Slot first, second; ///< the second lies to the right of the first, or below it
};

/// Whether a match is ready outside the closed areas.
bool hasCombinations(const FruitField& field); ///< nothing here calls it
/// Whether the swap is a move. Doors between the two are not looked at.
bool canSwapFruits(const FruitField& field, const Fruit* first, const Fruit* second);
/// What a hint shows for a random move: the two supers, or the three that would line up. Empty: there is no move.
/// The hint itself is not `seeded`: how long the player thinks must not shift the draws of the rules.
std::vector<Fruit*> searchPotentialComboFruits(const FruitField& field, bool seeded = true);
/// In slot order, without a random draw.
std::vector<Move> allMoves(const FruitField& field);

} // namespace Suggest
} // namespace game
