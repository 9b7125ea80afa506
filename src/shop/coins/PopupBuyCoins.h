#pragma once

#include "shop/StorePurchase.h"
#include "shop/coins/CoinPackRows.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"

#include <optional>

namespace game {

/// The coin shop: packs for real money, and a few coins for a video. It is also the detour of every dialog that finds
/// the player short of coins, and brings that dialog back however it ends itself.
class PopupBuyCoins : public DialogOf<BuyCoinsData, KitDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupBuyCoins]";

    PopupBuyCoins();

    void load() override;
    void hide() override;

private:
    // Opening.
    void onData() override;
    void onLoadComplete() override;
    void onPackPriceReady(const InAppPurchaseManger::Products& products);
    void giveUp(const char* reason);
    void onConstructComplete() override;
    void onShowComplete() override;

    // Money.
    void onPayClick(const CoinPack& pack);
    void onPaymentComplete();
    void onUserCoinsChange();

    // The video.
    void initVideoOffer();
    bool offersVideo() const;
    void updateVideoOffer();
    void onVideoOfferClick();
    void onVideoEnded();

    void onClose() override;
    void onDispose() override;

    std::vector<Ref<CoinPack>> _packs;
    std::optional<CoinPackRows> _rows;
    StorePurchase _store{*this};
    std::string _currency = CurrencyFormatter::USD;
    int _videoOfferReward = 0;    ///< coins; 0 is no offer
    bool _purchased = false;      ///< during this showing
    bool _isCoinCheckDue = false; ///< the coins changed while it slid in, or behind a video
    bool _hasHandedBack = false;
};

} // namespace game
