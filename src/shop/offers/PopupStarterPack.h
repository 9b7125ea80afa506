#pragma once

#include "shop/offers/PackOffer.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

/// The bundle of boosters and coins that each player can buy once.
class PopupStarterPack : public DialogOf<StarterPackData, PackOffer> {
public:
    static constexpr const char* LOG_CH = "[PopupStarterPack]";

    PopupStarterPack() : DialogOf("PopupStarterPack", "Error Starter Pack Price Unavailable") {}

    void load() override;
    void onShowComplete() override;
    void hide() override;

private:
    void onConstructComplete() override;
    bool isOnOffer() const override;

    void onBuyClick();

    Value _contents; ///< counts by item id, and under "coins"
    StorePurchase _store{*this};
};

} // namespace game
