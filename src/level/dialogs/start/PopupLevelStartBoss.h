#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/level/BossPowerDialog.h"

namespace game {

/// Between the map and a boss level: in place of Play, the choice of a power.
class PopupLevelStartBoss : public DialogOf<LevelStartData, BossPowerDialog> {
public:
    PopupLevelStartBoss();

    std::string statName() const override;

private:
    int levelId() override { return data().id; }
    int& autoBuy() override { return data().autoBuy; }
    void onConstructComplete() override;
    void onShowComplete() override;
    void onLoginChanged() override;
    void onChoice(int power) override;
    void startLevel() override;
    void onClose() override;
    void report(const std::string& action, const std::string& type, const std::string& name);
};

} // namespace game
