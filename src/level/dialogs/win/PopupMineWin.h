#pragma once

#include "level/dialogs/win/StarWinDialog.h"

namespace game {

/// The end of a won level of a mine that has no boss. Only a friend who was left behind can follow it.
class PopupMineWin : public StarWinDialog {
public:
    PopupMineWin();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void onResized() override;
    void share();
    void followUp() override { showFriendFollowUp(); }
};

} // namespace game
