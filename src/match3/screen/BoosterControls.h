#pragma once

#include "core/Prelude.h"
#include "rules/FruitConstants.h"

#include <array>
#include <functional>
#include <set>

namespace game {

class LevelScreen;

/// What the booster buttons and the panel with apply and cancel do, without their looks: when a press is taken, which
/// `GameScreenEvent` it sends, and what is shown. A screen draws this state and passes the player's presses on.
class BoosterControls {
public:
    /// In the order of the buttons.
    static constexpr std::array BOOSTERS = {BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING, BOOSTER_TORNADO};

    enum class Press { Refused, Taken, NotOwned };

    explicit BoosterControls(LevelScreen& screen) : _screen(screen) {}
    /// Nothing is chosen, shown or waiting. The lock stays as it is.
    void reset();

    // The player's presses. Each is refused when the player could not have made it.
    /// Starts the aiming of a booster that is owned, or is the tutorial's gift; withdraws the one that is being aimed.
    Press press(int boosterId);
    void onBoosterApplyHandler();
    void pressCancel();
    /// Cancels whether or not the button is shown.
    void onBoosterCancelHandler();

    // The turn opens and closes the buttons.
    void lockBoosters() { _locked = true; }
    void unlockBoosters() { _locked = false; }
    bool areBoostersLocked() const { return _locked; } ///< nothing here calls it
    /// That button takes no touch until the next `updateBoosters`.
    void lockBoosterItemByWaiting(int boosterId);
    void updateBoosters();
    bool isWaiting(int boosterId) const { return _waiting.contains(boosterId); }

    // The booster that is chosen and not yet used.
    int wantUseBoosterID() const { return _wanted; }
    /// It was used or cancelled; its panel goes with it.
    void forgetWanted();

    // The panel, which takes the place of the buttons while a booster is aimed.
    /// Shows it without its apply button; with `keepCancelHidden` the cancel button stays as it is.
    void showPanelApply(bool keepCancelHidden = false);
    void showApplyButton();
    void hideCancelButton();
    bool isPanelApplyVisible() const { return _panelVisible; }
    bool isApplyVisible() const { return _applyVisible; }
    bool isCancelVisible() const { return _cancelVisible; }

    /// Called whenever there is something else to show.
    std::function<void()> onChanged = [] {};

private:
    void set(bool& part, bool value);
    void tellTutorial();

    LevelScreen& _screen;
    std::set<int> _waiting;
    int _wanted = NO_BOOSTER;
    bool _locked = true; ///< until the board first waits for a move
    bool _panelVisible = false;
    bool _applyVisible = false;
    bool _cancelVisible = false;
};

} // namespace game
