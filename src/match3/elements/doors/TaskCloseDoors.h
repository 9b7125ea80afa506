#pragma once

#include "match3/play/Task.h"

namespace game {

class DoorButton;

/// Closes the doors that a switcher opened last time, and has those of its present colour opened. While supers wait
/// for their turn it parks itself with them, so that no door shuts one of them in.
class TaskCloseDoors : public Task {
public:
    /// No previous colour: there is nothing to close.
    TaskCloseDoors(int previousColor, DoorButton& button) : _previousColor(previousColor), _button(button) {}

    void start() override;

private:
    int _previousColor;
    DoorButton& _button; ///< the board keeps it for as long as the level lasts
};

} // namespace game
