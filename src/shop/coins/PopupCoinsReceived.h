#pragma once

#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Tells of coins that the server has granted. They come with its save, not with this notice.
class PopupCoinsReceived : public DialogOf<CoinsReceivedData, KitDialog> {
public:
    PopupCoinsReceived();

private:
    void onData() override;
    void onConstructComplete() override;
    void onClose() override;
};

} // namespace game
