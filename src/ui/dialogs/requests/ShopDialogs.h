#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

#include <functional>
#include <string>

namespace game {

// Boosters are named by their id in the catalog; 0 is none. An `autoBuy` is bought as soon as the dialog is shown: it
// is written into the record before the detour through the coin shop, and cleared when it is read.

struct BuyCoinsData {
    DialogRequest dialog;                ///< opened when the shop hides
    int needCoins = 0;                   ///< the balance at which it closes by itself; 0 is never
    std::function<void()> closeCallback; ///< whenever it hides
    std::function<void()> buyCallback;   ///< when it hides after a purchase
    std::string statType;                ///< what opened it, in the words of the analytics; nothing here reads it
};

struct BuyLifesData {
    /// The start, loss or no-moves dialog that had no life to play with. It decides what follows.
    DialogRequest opener;
    int autoBuy = 0;
};

struct BuyBoosterData {
    int item = 0;
    int autoBuy = 0;
    bool needPopupShop = false; ///< the booster shop comes back after it
};

struct ShopData {
    int tab = 0;
    int page = 0;
    int autoBuy = 0;
};

struct SaleShopData {
    int booster = 0;
    int autoBuy = 0;
};

struct StarterPackData {
    bool isFromButtonClick = false; ///< the map's button has reported this opening itself
};

struct WheelData {
    Value prizes; ///< the server's "wheel_prizes"; its keys go before those of the configuration
};

struct DailyBonusData {
    Value bonus; ///< "list" and "active"
};

struct CoinsReceivedData {
    int coins = 0;
};

struct BonusPrizeData {
    Value prizes; ///< a list of {type, id, count}
};

namespace Dialogs {
inline constexpr DialogKey<BuyCoinsData> PopupBuyCoins{"PopupBuyCoins"};
inline constexpr DialogKey<BuyLifesData> PopupBuyLifes{"PopupBuyLifes"};
inline constexpr DialogKey<BuyBoosterData> PopupBuyBooster{"PopupBuyBooster"};
inline constexpr DialogKey<ShopData> PopupShop{"PopupShop"};
inline constexpr DialogKey<SaleShopData> PopupSaleShop{"PopupSaleShop"};
inline constexpr DialogKey<> PopupSaleCoins{"PopupSaleCoins"}; ///< of the catalog's first-purchase pack
inline constexpr DialogKey<StarterPackData> PopupStarterPack{"PopupStarterPack"};
inline constexpr DialogKey<WheelData> PopupWheel{"PopupWheel"};
inline constexpr DialogKey<DailyBonusData> PopupDailyBonus{"PopupDailyBonus"};
inline constexpr DialogKey<CoinsReceivedData> PopupCoinsReceived{"PopupCoinsReceived"};
inline constexpr DialogKey<> PopupGiftPayed{"PopupGiftPayed"};
inline constexpr DialogKey<BonusPrizeData> PopupBonusPrize{"PopupBonusPrize"};
} // namespace Dialogs

} // namespace game
