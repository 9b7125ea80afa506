#include "mines/build/BuildCraftController.h"

#include "analytics/KeltoStatWrapper.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/MapBuilding.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "server/Connection.h"
#include "social/OxaSocApi.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/map/FirstMapFace.h"

#include <algorithm>
#include <limits>

namespace game {
namespace {

constexpr int TUTORIAL_LOGS = 3;
constexpr int REPORTED_RESOURCES[] = {7, 3}; ///< logs and bark

struct Purchases {
    bool isBuying = false;
    Ref<Object> waitForBuilding; ///< listens while a building is paid for, but not yet among the player's
};

/// Does it at once, or as soon as the player's items say that the building stands.
void raiseWhenOwned(const Value& entry) {
    Ref<Object>& wait = runState<Purchases>().waitForBuilding;
    discard(wait);
    if (!Buildings::isBuilt(entry)) {
        wait = make<Object>();
        GLOBAL_DISPATCHER().on(UserCraftItems::UDATE_CRAFT_ITEMS, wait, [entry] { raiseWhenOwned(Value(entry)); });
        return;
    }

    // The offer of a building also comes where there is no home.
    const std::string name = entry["name"].toText();
    const HomeLocation* home = HomeLocation::current();
    if (MapBuilding* building = home ? home->getBuildingByName(name) : nullptr) {
        FirstMapFace::current()->goToBuild(name);
        building->playBuildAnimation({}, entry);
    }
    SoundManager::playSound(MSound::BUILD_START);
}

void reportSpentResources(const CraftItemData& building) {
    for (const Value& need : building.need().items())
        if (std::ranges::count(REPORTED_RESOURCES, need["id"].toNumber()) > 0)
            KeltoStatWrapper::trackCustomExtended("uni", KeltoStat::RESOURCE_SPEND, need["count"].toInt(), -1,
                                                  player().network_id, Value::object({{"add3", need["id"]}}));
}

} // namespace

bool BuildCraftController::buyItem(CraftItemData& item, int need, const Order& order) {
    const auto again = [item = Ref(&item), need, order] { buyItem(*item, need, order); };
    const double price = static_cast<double>(item.getPrice()) * need;
    if (!player().canBuy(price)) {
        const int needCoins = toInt32(std::min<double>(price, std::numeric_limits<int>::max()));
        DialogManager::showDialog(
            Dialogs::PopupBuyCoins({.dialog = order.wayBack, .needCoins = needCoins, .closeCallback = again}));
        return false;
    }
    if (std::exchange(runState<Purchases>().isBuying, true)) {
        Log::w("[BuildCraftController]", "Purchase Waits For Another", item.id());
        after(RETRY_MS, again);
        return true;
    }

    const auto endingWith = [](const Callback<>& answer) {
        return [answer] {
            runState<Purchases>().isBuying = false;
            answer();
        };
    };
    Connection::buyCraftItemForSeeds(item, need, endingWith(order.onBought), KeltoStat::PAY_FROM_CRAFT,
                                     endingWith(order.onFailed));
    return true;
}

void BuildCraftController::craftItem(const Value& entry, OnDone onDone, const char* statFrom) {
    if (const CraftItemData* record = ShopListItems::getCraftItem(entry["id"]))
        Connection::buyCraftItemForSeeds(*record, 1, std::move(onDone), statFrom);
    else
        Log::e("[BuildCraftController]", "Unknown Item", entry["id"]);
}

std::vector<Value> BuildCraftController::getProvider() {
    std::vector<Value> buildings = Buildings::all();
    std::erase_if(buildings, [](const Value& entry) {
        const bool isBeyond = entry["level"].toInt() > LocationList::maxlevel();
        if (isBeyond)
            Log::w("[BuildCraftController]", "No Location For", entry["name"]);
        return isBeyond;
    });
    return buildings;
}

void BuildCraftController::buyBuilding(const Value& entry) {
    if (Buildings::isBuilt(entry)) // a login has brought it meanwhile
        return;
    const auto onBought = [entry] {
        if (OxaSocApi::isNO())
            GLOBAL_DISPATCHER().dispatch(NetworkEvent(UserCraftItems::UDATE_CRAFT_ITEMS));
        raiseWhenOwned(entry);
    };
    craftItem(entry, onBought, KeltoStat::PAY_FROM_ACTION);
}

void BuildCraftController::craftTutorialItem(const Value& entry, MapBuilding& building) {
    const int logs = UserCraftItems::getCountById(UserCraftItems::TYPE_LOGS);
    UserCraftItems::useCraftItem(UserCraftItems::TYPE_LOGS, std::min(logs, TUTORIAL_LOGS));
    player().setLife(player().life() + 1);
    if (const CraftItemData* record = ShopListItems::getCraftItemByName(entry["name"].toText()))
        reportSpentResources(*record);

    const auto onBuilt = [entry] {
        UserCraftItems::addCraftItem(UserCraftItems::HOUSE_ID, 1);
        tutorialState().isHomeBuilded = true;
        showFinished(entry);
        if (HomeLocation* home = HomeLocation::current())
            home->updateBuildingsStates();
    };
    building.playBuildAnimation({onBuilt, &building});
    SoundManager::playSound(MSound::BUILD_START);
}

void BuildCraftController::showFinished(const Value& entry) {
    DialogManager::showDialog(
        Dialogs::PopupBuff({.name = entry["name"].toText(), .effects = Buildings::effectOf(entry)}));
}

} // namespace game
