#pragma once

#include "robot/monkey/Cage.h"

/// What is whole in the game although nothing in it leads there yet. Each is used as a later version would.
namespace game::Unused {

/// On a map at rest: the windows of a start, or one of the dialogs that no other opens.
void openDialog(Cage& cage);
/// Until the next start some levels have a board that no shuffle gives a move.
void blockLevels();
/// Every fourth level is full of supers and other special pieces, which a cascade sets off together.
void crowdLevels();

} // namespace game::Unused
