#pragma once

#include "match3/play/Task.h"

namespace game {

class DoorButton;

/// Opens the doors of a button's colour and holds the turn until the first star has reached the button. A switcher
/// then moves on to its next colour; an opener is waited for and taken off the board.
class TaskOpenDoors : public Task {
public:
    explicit TaskOpenDoors(DoorButton& button) : _button(button) {}

    void start() override;

private:
    void onDoorsOpened();
    void removeButton();

    DoorButton& _button; ///< the board keeps it for as long as the level lasts
    bool _opened = false;
};

} // namespace game
