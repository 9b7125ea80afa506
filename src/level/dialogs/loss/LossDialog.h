#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/FriendsDialog.h"

namespace game {

/// What both dialogs over a lost level have: the friends' scores, the replay for a life, and the way back to the map.
template <class Base>
class LossDialog : public DialogOf<LevelLossData, Base> {
protected:
    explicit LossDialog(TesselBaseDialog::Setup setup)
        : DialogOf<LevelLossData, Base>(std::move(setup), FriendsDialog::Ways{.loginLeavesLevel = true}) {}

    void replay(const char* logChannel) {
        this->payLife(levelId(), {}, logChannel, [this] {
            this->data().restartLevel();
            this->hide();
        });
    }

private:
    int levelId() override { return this->data().id; }

    void onClose() override {
        DialogManager::clearQueue();
        this->data().ifLoseLevel();
        this->hide();
        this->data().quit();
    }
};

} // namespace game
