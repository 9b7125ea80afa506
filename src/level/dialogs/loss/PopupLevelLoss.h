#pragma once

#include "level/dialogs/loss/LossDialog.h"

namespace game {

/// A level without a boss is lost: play it again for a life, or leave for the map.
class PopupLevelLoss : public LossDialog<FriendsDialog> {
public:
    PopupLevelLoss();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void onResized() override;
    void onShowComplete() override;
    void onRestartCallback();
};

} // namespace game
