#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"

namespace game {

/// What the tutorials let every room know. Only they write it.
struct TutorialState {
    static constexpr int LEVEL_MAP_TUTOR = 7; ///< the first world's level at which the map tutorial runs

    bool onScreen = false;        ///< a step darkens the screen; dialogs ignore their close button
    bool isMapTutorial = false;   ///< the map tutorial runs
    bool needMapTutorial = true;  ///< until it has ended
    bool isFirstMineClick = true; ///< until its mine has been tapped
    bool isRunning = false;       ///< a map tutorial from the configuration runs
};

inline TutorialState& tutorialState() {
    return runState<TutorialState>();
}

} // namespace game
