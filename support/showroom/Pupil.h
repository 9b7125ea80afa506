#pragma once

/// Somebody who learns a level from its tutorial. They know nothing of its steps: they see the hand and the holes in
/// the veil, and act through real touches.
namespace game::Pupil {

/// Moves time until a step can be seen. False when the tutorial ends instead, or nothing comes for a minute.
bool awaitStep();
/// Waits so, watches the hand for a round and does the same. Without a hand, taps where it is light. False as above.
bool act();

} // namespace game::Pupil
