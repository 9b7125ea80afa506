#pragma once

#include "rules/Slot.h"

/// Gestures on the running board, through the same queue as a real finger's. The next frame delivers them.
namespace game::Finger {

void tap(Slot slot);
void drag(Slot from, Slot to);

} // namespace game::Finger
