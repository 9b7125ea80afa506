#pragma once

#include "shop/offers/PackOffer.h"

namespace game {

struct CoinPack;

/// The discounted pack of coins for a player's first purchase, as the server has sent it.
class PopupSaleCoins : public PackOffer {
public:
    static constexpr const char* LOG_CH = "[PopupSaleCoins]";

    PopupSaleCoins();
    ~PopupSaleCoins() override;

private:
    void onData() override;
    void onConstructComplete() override;
    void onClose() override;
    bool isOnOffer() const override;

    void onBuyClick();

    Ref<CoinPack> _pack;
    StorePurchase _store{*this, {.spinner = false, .reportsStart = false, .reportsEnd = false}};
};

} // namespace game
