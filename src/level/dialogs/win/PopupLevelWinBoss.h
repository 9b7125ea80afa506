#pragma once

#include "level/dialogs/win/WinDialog.h"

namespace game {

/// The end of a won boss level, in either world or a mine. After it comes what the victory opens: the next location,
/// Mirel's world, or the mine's wheel.
class PopupLevelWinBoss : public WinDialog {
public:
    PopupLevelWinBoss();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void onShowComplete() override;
    void onClose() override { hide(); }
    void share();

    void followUp() override;
    void offerOtherGames();
    void rewardMine();
    void openLocation();
};

} // namespace game
