#pragma once

namespace game {

class FruitField;

/// Makes the running level's board ready for the first move: fills what its author left empty, shuffles when that
/// leaves no move, and hands out the stamps, spirits and the super piece that the level starts with.
void prepareStartBoard(FruitField& field);

} // namespace game
