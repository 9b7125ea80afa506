#pragma once

#include "widgets/dialog/FriendsDialog.h"

namespace game {

/// A dialog that leads into a boss level in one of four ways: with one of three powers, bought for that one game, or
/// without. VIP has the weakest for free, and is not offered less. Missing lives or coins lead to their shops and back.
class BossPowerDialog : public FriendsDialog {
public:
    using FriendsDialog::FriendsDialog;

protected:
    /// Makes the four buttons in the group at `path`, all lockable. `plainClick` is for the one without a power.
    void offerPowers(std::string_view path, Click plainClick);
    /// For onShowComplete(): back from the coin shop, it buys what the player went there for.
    void resumeChoice();

    /// That field of the dialog's record.
    virtual int& autoBuy() = 0;
    /// A button was tapped; `power` is its item's id, or 0.
    virtual void onChoice(int /*power*/) {}
    /// The player has a life, and the power is paid. The buttons are locked.
    virtual void startLevel() = 0;

private:
    void choose(int power);
    void startWithBooster(int power);

    bool _isWeakestFree = false; ///< as the buttons show it
};

} // namespace game
