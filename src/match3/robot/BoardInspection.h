#pragma once

#include <string>

namespace game {

class FruitField;

/// What a player would find wrong with a board that waits for a move: a piece off its cell, unseen, of the wrong size
/// or already dead, a match left standing. Empty when all is well.
std::string findFlaw(const FruitField& field);

} // namespace game
