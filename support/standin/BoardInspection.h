#pragma once

#include <string>

namespace game {

class FruitField;

/// What a player would find wrong with a board that waits for a move: a piece off its cell, unseen, of the wrong size,
/// in mid-air or already dead, the picture of one that has gone, a match left standing. Empty when all is well.
std::string findFlaw(const FruitField& field);

} // namespace game
