#include "app/DialogTable.h"

#include "player/User.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"

// Levels.
#include "level/dialogs/PopupLevelExit.h"
#include "level/dialogs/PopupLevelStart.h"
#include "ui/dialogs/requests/LevelDialogs.h"
// The maps.
#include "ui/dialogs/requests/MapDialogs.h"
// Shops and rewards.
#include "ui/dialogs/requests/ShopDialogs.h"
// Friends.
#include "ui/dialogs/requests/FriendDialogs.h"
// Mines and buildings.
#include "ui/dialogs/requests/MineDialogs.h"
// Offers.
#include "ui/dialogs/requests/OfferDialogs.h"
// Notices.
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {

/// A row is `DialogRow::of<PopupExit>(Dialogs::PopupExit),` and needs a sample in tools/gallery/showroom/samples.
void installDialogTable() {
    DialogContainer::setPlayerFacts([] {
        return DialogContainer::PlayerFacts{player().level(), player().isSplashShowed};
    });
    DialogManager::addRows({
        // Starting, leaving and continuing a level.
        DialogRow::of<PopupLevelStart>(Dialogs::PopupLevelStart),
        DialogRow::of<PopupLevelExit>(Dialogs::PopupLevelExit),

        // How a level ended.

        // The maps.

        // Shops.

        // Rewards.

        // Friends.

        // Mines and buildings.

        // Offers.

        // Notices.
    });
}

} // namespace game
