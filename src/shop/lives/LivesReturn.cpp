#include "shop/lives/LivesReturn.h"

#include "core/log/Log.h"
#include "player/User.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "server/Connection.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/map/MapParts.h"

namespace game {
namespace {

void replay(const DialogRequest& lossDialog) {
    if (!player().hasLives() && !UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE))
        return DialogManager::showDialog(lossDialog);
    // No owner: the lives dialog is on its way out, and a restart does nothing once its level has ended.
    const auto onFailed = [lossDialog](const std::string& reason) {
        Log::e("[PopupLevelLoss]", "Error Start Level", reason);
        DialogManager::showDialog(lossDialog);
    };
    Connection::startLevel({}, lossDialog.record<LevelLossData>()->restartLevel, onFailed);
}

/// One that gives more lives, or else one that brings them back sooner.
void offerBuilding() {
    const ScreenState& screen = screenState();
    if (player().hasLives() || screen.isGame() || screen.isMine() || screen.isMirelWorld() ||
        player().level() < HomeLocationFace::LEVEL_TO_OPEN)
        return;
    for (const char* bonus : {CraftItemData::BONUS_MAX_LIFE, CraftItemData::BONUS_LIFE_RESTORE})
        if (const Value building = UserCraftItems::buildingToSuggest(bonus); !building.isNone())
            return DialogManager::showDialog(Dialogs::PopupBuildingOffer({.building = building, .level = 0}));
}

} // namespace

void LivesReturn::reciprocation(const DialogRequest& opener, Finish finish) {
    const bool gotLives = finish == Finish::GotLives;
    const bool isLoss = opener.id == Dialogs::PopupLevelLoss;
    if (isLoss && gotLives) {
        replay(opener);
    } else if (isLoss || (opener.record<NoMovesData>() && !gotLives)) {
        leaveLostLevel(opener);
    } else {
        if (opener)
            DialogManager::showDialog(opener);
        if (!gotLives)
            offerBuilding();
    }
}

void LivesReturn::leaveLostLevel(const DialogRequest& opener) {
    if (const auto* loss = opener.record<LevelLossData>()) {
        loss->ifLoseLevel();
        loss->quit();
    } else if (const auto* noMoves = opener.record<NoMovesData>()) {
        noMoves->leaveLevel();
    }
}

} // namespace game
