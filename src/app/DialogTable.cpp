#include "app/DialogTable.h"

#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"

// Levels.
#include "level/dialogs/PopupLevelExit.h"
#include "level/dialogs/PopupLevelStart.h"
#include "level/dialogs/loss/PopupLevelLoss.h"
#include "level/dialogs/loss/PopupLevelLossBoss.h"
#include "level/dialogs/loss/PopupNoMoves.h"
#include "level/dialogs/loss/PopupPrefailBoss.h"
#include "level/dialogs/loss/PopupPrefailMobile.h"
#include "level/dialogs/start/PopupLevelStartBoss.h"
#include "level/dialogs/start/PopupMineStart.h"
#include "level/dialogs/win/PopupBeatFriendProgress.h"
#include "level/dialogs/win/PopupBeatRecord.h"
#include "level/dialogs/win/PopupLevelWin.h"
#include "level/dialogs/win/PopupLevelWinBoss.h"
#include "level/dialogs/win/PopupMineWin.h"
#include "level/dialogs/win/PopupWinBooster.h"
#include "ui/dialogs/requests/LevelDialogs.h"
// The maps.
#include "maps/dialogs/PopupFinishLocation.h"
#include "maps/dialogs/PopupLocationPreview.h"
#include "maps/dialogs/PopupMirelWorld.h"
#include "maps/dialogs/SplashScreenSoc.h"
#include "ui/dialogs/requests/MapDialogs.h"
// Shops and rewards.
#include "shop/boosters/PopupBuyBooster.h"
#include "shop/boosters/PopupSaleShop.h"
#include "shop/boosters/PopupShop.h"
#include "shop/coins/PopupBuyCoins.h"
#include "shop/coins/PopupCoinsReceived.h"
#include "shop/lives/PopupBuyLifes.h"
#include "shop/offers/PopupSaleCoins.h"
#include "shop/offers/PopupStarterPack.h"
#include "shop/rewards/PopupBonusPrize.h"
#include "shop/rewards/PopupDailyBonus.h"
#include "shop/rewards/PopupGiftPayed.h"
#include "shop/rewards/PopupWheel.h"
#include "shop/rewards/PopupWheel2.h"
#include "ui/dialogs/requests/ShopDialogs.h"
// Friends.
#include "friends/PopupNews.h"
#include "friends/login/PopupFBLogin.h"
#include "friends/login/PopupFacebookConnect.h"
#include "friends/mail/PopupMail.h"
#include "friends/requests/PopupAskLifes.h"
#include "friends/requests/PopupInviteFriends.h"
#include "ui/dialogs/requests/FriendDialogs.h"
// Mines and buildings.
#include "mines/build/PopupBuff.h"
#include "mines/build/PopupBuildMobile.h"
#include "mines/build/PopupBuildingOffer.h"
#include "mines/build/sets/PopupBuildWindow.h"
#include "mines/build/sets/PopupCraftWindow.h"
#include "ui/dialogs/requests/MineDialogs.h"
// Offers.
#include "offers/dialogs/PopupCrosspromoNewBanner.h"
#include "offers/dialogs/PopupCrosspromoNewCongrat.h"
#include "offers/dialogs/PopupOfferRewards.h"
#include "offers/dialogs/PopupOffersQuests.h"
#include "offers/dialogs/PopupPromo.h"
#include "ui/dialogs/requests/OfferDialogs.h"
// Notices.
#include "notices/PopupExit.h"
#include "notices/PopupNotification.h"
#include "notices/PopupNotificationOptions.h"
#include "notices/PopupRateApp.h"
#include "notices/PopupUpdate.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {

/// A row is `DialogRow::of<PopupExit>(Dialogs::PopupExit),` and needs a sample in support/showroom/samples.
void installDialogTable() {
    DialogContainer::setPlayerFacts([] {
        return DialogContainer::PlayerFacts{player().level(), player().isSplashShowed,
                                            player().mirel_level() - LocationList::LEVELS_OFFSET};
    });
    DialogManager::addRows({
        // Starting, leaving and continuing a level.
        DialogRow::of<PopupLevelStart>(Dialogs::PopupLevelStart),
        DialogRow::of<PopupLevelStartBoss>(Dialogs::PopupLevelStartBoss),
        DialogRow::of<PopupMineStart>(Dialogs::PopupMineStart),
        DialogRow::of<PopupLevelExit>(Dialogs::PopupLevelExit),
        DialogRow::of<PopupPrefailMobile>(Dialogs::PopupPrefailMobile),
        DialogRow::of<PopupPrefailBoss>(Dialogs::PopupPrefailBoss),
        DialogRow::of<PopupNoMoves>(Dialogs::PopupNoMoves),
        DialogRow::of<PopupNoMovesBoss>(Dialogs::PopupNoMovesBoss),
        DialogRow::of<PopupLevelLoss>(Dialogs::PopupLevelLoss),
        DialogRow::of<PopupLevelLossBoss>(Dialogs::PopupLevelLossBoss),

        // How a level ended.
        DialogRow::of<PopupLevelWin>(Dialogs::PopupLevelWin),
        DialogRow::of<PopupLevelWinBoss>(Dialogs::PopupLevelWinBoss),
        DialogRow::of<PopupMineWin>(Dialogs::PopupMineWin),
        DialogRow::of<PopupWinBooster>(Dialogs::PopupWinBooster),
        DialogRow::of<PopupBeatRecord>(Dialogs::PopupBeatRecord),
        DialogRow::of<PopupBeatFriendProgress>(Dialogs::PopupBeatFriendProgress),

        // The maps.
        DialogRow::of<SplashScreenSoc>(Dialogs::SplashScreenSoc),
        DialogRow::of<PopupFinishLocation>(Dialogs::PopupFinishLocation),
        DialogRow::of<PopupLocationPreview>(Dialogs::PopupLocationPreview),
        DialogRow::of<PopupMirelWorld>(Dialogs::PopupMirelWorld),

        // Shops.
        DialogRow::of<PopupBuyCoins>(Dialogs::PopupBuyCoins),
        DialogRow::of<PopupCoinsReceived>(Dialogs::PopupCoinsReceived),
        DialogRow::of<PopupBuyLifes>(Dialogs::PopupBuyLifes),
        DialogRow::of<PopupShop>(Dialogs::PopupShop),
        DialogRow::of<PopupBuyBooster>(Dialogs::PopupBuyBooster),
        DialogRow::of<PopupSaleShop>(Dialogs::PopupSaleShop),

        // Rewards, and the packs that are sold once.
        DialogRow::of<PopupWheel>(Dialogs::PopupWheel),
        DialogRow::of<PopupWheel2>(Dialogs::PopupWheel2),
        DialogRow::of<PopupDailyBonus>(Dialogs::PopupDailyBonus),
        DialogRow::of<PopupGiftPayed>(Dialogs::PopupGiftPayed),
        DialogRow::of<PopupBonusPrize>(Dialogs::PopupBonusPrize),
        DialogRow::of<PopupSaleCoins>(Dialogs::PopupSaleCoins),
        DialogRow::of<PopupStarterPack>(Dialogs::PopupStarterPack),

        // Friends.
        DialogRow::of<PopupFBLogin>(Dialogs::PopupFBLogin),
        DialogRow::of<PopupFacebookConnect>(Dialogs::PopupFacebookConnect),
        DialogRow::of<PopupMail>(Dialogs::PopupMail),
        DialogRow::of<PopupAskLifes>(Dialogs::PopupAskLifes),
        DialogRow::of<PopupInviteFriends>(Dialogs::PopupInviteFriends),
        DialogRow::of<PopupNews>(Dialogs::PopupNews),

        // Mines and buildings.
        DialogRow::of<PopupBuildMobile>(Dialogs::PopupBuildMobile),
        DialogRow::of<PopupBuildingOffer>(Dialogs::PopupBuildingOffer),
        DialogRow::of<PopupBuff>(Dialogs::PopupBuff),
        DialogRow::of<PopupBuildWindow>(Dialogs::PopupBuildWindow),
        DialogRow::of<PopupCraftWindow>(Dialogs::PopupCraftWindow),

        // Offers.
        DialogRow::of<PopupOffersQuests>(Dialogs::PopupOffersQuests),
        DialogRow::of<PopupCrosspromoNewCongrat>(Dialogs::PopupCrosspromoNewCongrat),
        DialogRow::of<PopupOfferRewards>(Dialogs::PopupOfferRewards),
        DialogRow::of<PopupCrosspromoNewBanner>(Dialogs::PopupCrosspromoNewBanner),
        DialogRow::of<PopupPromo>(Dialogs::PopupCrosspromo),
        DialogRow::of<PopupPromo>(Dialogs::PopupPromoKnobelMix),
        DialogRow::of<PopupPromo>(Dialogs::PopupPromoWisteraMix),

        // Notices.
        DialogRow::of<PopupExit>(Dialogs::PopupExit),
        DialogRow::of<PopupUpdate>(Dialogs::PopupUpdate),
        DialogRow::of<PopupRateApp>(Dialogs::PopupRateApp),
        DialogRow::of<PopupNotification>(Dialogs::PopupNotification),
        DialogRow::of<PopupNotificationOptions>(Dialogs::PopupNotificationOptions),
    });
}

} // namespace game
