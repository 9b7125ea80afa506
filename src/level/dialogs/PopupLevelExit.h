#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Asks whether to leave the running level. Leaving gives it up as lost; everything else goes on with it.
class PopupLevelExit : public DialogOf<LevelExitData, KitDialog> {
public:
    PopupLevelExit();

private:
    void onConstructComplete() override;
    void onClose() override;
    void leave();
};

} // namespace game
