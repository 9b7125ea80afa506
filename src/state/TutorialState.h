#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/base/RunState.h"

namespace game {

/// What the tutorials let every room know. Only they write it.
struct TutorialState {
    static constexpr int LEVEL_MAP_TUTOR = 7; ///< the first world's level at which the map tutorial runs
    /// The setting that is true once that tutorial has run.
    static constexpr const char* NEED_SHOW_MAP_TUTORIAL = "needShowMapTutorial";

    bool onScreen = false;          ///< a step darkens the screen; dialogs ignore their close button
    bool isMapTutorial = false;     ///< the map tutorial runs
    bool needMapTutorial = true;    ///< until it has ended
    bool isFirstMineClick = true;   ///< until its mine has been tapped
    bool isHomeBuilded = false;     ///< the hammers have built its house
    bool isRunning = false;         ///< a map tutorial from the configuration runs
    bool waitingLevelStart = false; ///< that tutorial waits for Play; closing the start dialog clears it

    // What dialogs ask of a tutorial; each does nothing while there is none.
    Callback<> resumeShowAfterPaused; ///< the level goes on: its step is shown again
    Callback<> startLastStep;         ///< the level that it waited for was not started: it points there again
    Callback<> startMapTutor;         ///< the win dialog before LEVEL_MAP_TUTOR closes; the queue is emptied
    Callback<> finishTutorial;        ///< the one from the configuration cannot go on
    Callback<> hideBigArrow;          ///< the player is buying lives: the arrow that led there goes

    // What the first world's map asks of one.
    Callback<> animateHide;     ///< a level's start is about to open: the overlay fades out
    Callback<> onResize;        ///< the screen has changed its size during a map tutorial
    Callback<> tutorialIsReady; ///< the home that it waited for is built
};

inline TutorialState& tutorialState() {
    return runState<TutorialState>();
}

} // namespace game
