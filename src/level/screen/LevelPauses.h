#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

class FruitGame;
class LevelScreen;

/// Holds the level behind every dialog, and decides when the player may ask to leave it. Nobody who opens a dialog has
/// to stop anything: the clock stands from the moment one begins to load until the last has closed, and the turn from
/// the first slide in to the last slide out.
class LevelPauses : public Object {
public:
    LevelPauses(LevelScreen& screen, FruitGame& game) : _screen(screen), _game(game) {}

    /// The back key, the exit button, or the way into the background: cancels a booster, or asks whether to leave.
    void onExitClickHandler(bool deactivated = false);
    /// A level against the clock then asks, so that it does not run on when the player comes back.
    void onDeactivate();

private:
    void made() override;
    void onLoadPopup();
    void onShowPopup();
    void onHidePopup();
    void onClosePopup();
    void askToLeave(bool checkVisible);

    LevelScreen& _screen;
    FruitGame& _game;
    /// Also behind a dialog that closes while it loads: a board without moves waits for its answer with the turn
    /// paused.
    bool _resumeDue = false;
};

} // namespace game
