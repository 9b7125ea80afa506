#pragma once

#include "level/dialogs/loss/LossDialog.h"
#include "widgets/level/BossPowerDialog.h"

namespace game {

/// The boss has won: try again for a life, with or without a power against him, or leave for the map.
class PopupLevelLossBoss : public LossDialog<BossPowerDialog> {
public:
    PopupLevelLossBoss();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void onShowComplete() override;

    int& autoBuy() override { return data().autoBuy; }
    void onChoice(int power) override;
    void startLevel() override { replay("[PopupLevelLossBoss]"); }
};

} // namespace game
