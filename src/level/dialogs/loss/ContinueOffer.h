#pragma once

#include "match3/turn/Continuation.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// What both offers to go on have: the level that waits for the answer, the player's coins, and the button that pays.
class ContinueOffer : public DialogOf<PrefailData, KitDialog> {
protected:
    /// `statSource` is where the analytics say that the coins were spent.
    ContinueOffer(std::string node, std::string logChannel, std::string statSource);

    /// None when the level has ended or was left: whatever answers then is ignored.
    FruitGame* game();

    // Building.
    /// The close button, the coins panel, and the button that buys this item of the catalog.
    void offerForCoins(int itemId);

    // The answers.
    virtual void onBought() = 0;
    /// Lets the level go on, and hides.
    void goOn(Continuation::Gift gift);
    void giveUp();

    void onData() override;
    void onShowComplete() override;

    const std::string _logChannel;

private:
    void showCoins();
    void buy();
    void addCoins();

    const std::string _statSource;
    const Booster* _booster = nullptr;
};

} // namespace game
