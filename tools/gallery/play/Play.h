#pragma once

#include "rules/Slot.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// A moment of the game that is worth a film: a board, and what the player does on it.
struct Play {
    /// What the camera sees.
    enum class View { Middle, Board, Screen };

    std::string name;
    /// As in kit/TextBoard.h. It is laid on the middle of a full board, and "." becomes a piece that matches nothing.
    std::string drawing;
    /// The first gesture, with which the film begins. None: a still picture.
    std::function<void()> act;
    double seconds = 0;
    View view = View::Board;
    /// Keys that take the place of the level's own.
    std::string changes = "{}";
    /// Tapped one after the other whenever a super waits to be aimed.
    std::vector<Slot> aims;
};

std::vector<Play> allPlays();

} // namespace game
