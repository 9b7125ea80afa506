#pragma once

#include "ui/dialogs/requests/NoticeDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// The server refuses this version of the game. The one button leads to the store, and nothing closes the dialog.
class PopupUpdate : public DialogOf<UpdateData, KitDialog> {
public:
    PopupUpdate();

private:
    void onConstructComplete() override;
    void onClose() override {}
};

} // namespace game
