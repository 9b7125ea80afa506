#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"

namespace game {

// The ids of the screens. The dialog manager keeps a queue for each.
constexpr int NO_SCREEN = -1;
constexpr int MAIN_SCREEN = 1;
constexpr int GAME_SCREEN = 2;
constexpr int MINE_LOCATION = 5;
constexpr int MIRELWORLD_SCREEN = 6;

constexpr int NO_LEVEL = -1;

/// Which screen is shown, and what screens and dialogs leave for one another. Only Display changes the screen.
struct ScreenState {
    bool isGame() const { return screen == GAME_SCREEN; }
    bool isMine() const { return screen == MINE_LOCATION; }
    bool isMirelWorld() const { return screen == MIRELWORLD_SCREEN; }
    bool isMap() const { return screen == MAIN_SCREEN || isMirelWorld(); }
    bool isNoScreen() const { return screen == NO_SCREEN; }

    int screen = NO_SCREEN; ///< also while it is still being made
    int old = NO_SCREEN;    ///< the screen before the last switch

    // While either is set, the back key does nothing.
    bool changingScreen = false;
    bool turnWheel = false;

    bool needShowMainScreen = false; ///< leaving the level leads to the main map: the player logged in after a loss
    bool isStranded = false;         ///< a login or logout led into the first world, and no portal is in reach yet
    bool needUpdatePoints = false;   ///< the main map must refresh its level buttons
    bool showMine = false;           ///< the next main map centres on the current mine
    double mapScale = 1.3;           ///< the zoom of the main map
    int oldLvl = 0;                  ///< the player's level when the main map last showed it
    int lastLevelClicked = NO_LEVEL; ///< the main map centres on it once, in place of the player's
};

inline ScreenState& screenState() {
    return runState<ScreenState>();
}

} // namespace game
