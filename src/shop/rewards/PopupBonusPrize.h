#pragma once

#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Shows a prize of coins or a booster. No server sends any, and no command grants one: taking it is reported as an
/// error, and only the back key closes the dialog.
class PopupBonusPrize : public DialogOf<BonusPrizeData, KitDialog> {
public:
    PopupBonusPrize() : DialogOf({.pack = "PopupBonusPrize"}) {}

private:
    void onData() override;
    void onConstructComplete() override;
    void onClose() override;
    void onDispose() override;

    void showPrize(const Value& prize);
};

} // namespace game
