#pragma once

#include "player/catalog/Booster.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Offers one booster at the price of its running action, and closes when that ends.
class PopupSaleShop : public DialogOf<SaleShopData, KitDialog> {
public:
    PopupSaleShop();

private:
    void onData() override;
    void onConstructComplete() override;
    void onShowComplete() override;
    void onActionBoostersHandler();
    void onBuyItem();
    void onClose() override;
    void leave();

    Ref<Booster> _booster;
};

} // namespace game
