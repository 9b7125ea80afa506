#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

/// Asks whether to leave the game. The back key, which opens it, is off while it comes and while it goes.
class PopupExit : public KitDialog {
public:
    PopupExit();

private:
    void onConstructComplete() override;
    void onShowComplete() override;
    void onClose() override;
    void onDispose() override;
    void holdBackKey(bool held);

    bool _holdsBackKey = true; ///< the key turned itself off when it asked for this dialog
};

} // namespace game
