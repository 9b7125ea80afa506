#pragma once

/// The packs that several dialogs share. Each holds a layout of its own name, with a node for each dialog.
namespace game::DialogPacks {

/// The frames and buttons of all of them; loaded with each.
inline constexpr char ELEMENTS[] = "PopupElements";

inline constexpr char LEVEL[] = "PopupLevelStartLevelWinLevelLossBeatRecord";
inline constexpr char BOSS[] = "PopupLevelStartBossLevelWinBossLevelLossBoss";
inline constexpr char MINE[] = "PopupMineStartMineWin";
inline constexpr char PREFAIL[] = "PopupPrefailPrefailBossPrefailVideoStuckFriendRateAskGift";
inline constexpr char LEVEL_EXIT[] = "PopupLevelExitFinishLocationFriendOvertakingNotification";
inline constexpr char EXIT_GAME[] = "PopupExitGameNoMovesConnectionLost";
inline constexpr char SHOPS[] = "PopupBuyLifesDailyBonusShopCraftAskLifesBuyHardCurrency";
inline constexpr char WHEELS[] = "PopupWheelWheel2BuildingOfferFBLogin";
inline constexpr char SUNDRY[] =
    "PopupMirelStarterPackMailUpdateFirtsPayFBBonusPrizeSaleShopBuyBoosterOpenBoosterBuffBuild";

} // namespace game::DialogPacks
