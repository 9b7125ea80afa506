// The wheels, the daily bonus, gifts, and the packs that are sold once.
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/SeedPacksList.h"
#include "server/Connection.h"
#include "shell/windows/StartWindowsManager.h"
#include "showroom/Company.h"
#include "showroom/Market.h"
#include "showroom/Mines.h"
#include "showroom/Sample.h"
#include "social/friends/FriendsManager.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

constexpr double SPIN_MS = 7000;

void price(const char* product, const char* amount) {
    const Value details = Value::list({Value::object({{"id", product}, {"price", amount}, {"currency", "USD"}})});
    services().script(Value::object({{"billing.details", Value::list({Value::object({{"ok", details}})})}}));
}

void buySpin() {
    Showroom::setOnline(); // a purchase is told to the save backend at once
    std::ignore = Connection::addPurchasedItem(Connection::PREFIX_WHEEL);
}

void buySpinAndOfferVideo() {
    buySpin();
    Showroom::offerVideo();
}

void awaitSpin(DisplayObject&) {
    step(SPIN_MS);
}

std::function<void()> mineWith(int stars, int secondsToWait = 0) {
    return [=] {
        Showroom::openMines();
        Showroom::winMine(stars);
        CraftResources::updateMineTimeLeftToRestore(Showroom::MINE, secondsToWait);
    };
}

void mineWithFriend() {
    mineWith(11)();
    Showroom::joinFriends(Showroom::MIREL_LEVEL);
    const auto stranger = make<SocApiUser>();
    stranger->network_id = stranger->first_name = "Ida";
    FriendsManager::instance().addFriend(stranger);
}

void spinForFree(DisplayObject& dialog) {
    tapping("BtnSpinFree")(dialog);
    step(SPIN_MS);
}

DialogRequest dailyBonus(int day) {
    const Value list =
        parseJson(R"({"1": {"type": "coins", "count": 10}, "2": {"type": "booster", "id": 17, "count": 1},
        "3": {"type": "coins", "count": 20}, "4": {"type": "booster", "id": 19, "count": 1},
        "5": {"type": "coins", "count": 50}})");
    return Dialogs::PopupDailyBonus({Value::object({{"list", list}, {"active", day}})});
}

void sendGifts() {
    StartWindowsManager::instance().onStart.giftPayed = parseJson(
        R"({"1": {"booster_id": 17, "count": 3}, "2": {"booster_id": 18, "count": 2}, "3": {"booster_id": 20, "count": 1}})");
}

void offerFirstPurchase() {
    SeedPacksList::initFirstPurchaseList(parseJson(R"({"item_id": "1", "count": 500, "price": 2, "old_price": 4})"));
    price("coins_sale_pack_1", "1.99");
}

} // namespace

Samples rewardSamples() {
    const auto onFacebook = [] { Showroom::joinFriends(Showroom::MIREL_LEVEL); };
    const auto mineWheel = [] { return Dialogs::PopupWheel2({.id = Showroom::MINE}); };
    return {
        {Dialogs::PopupWheel},
        {Dialogs::PopupWheel, "won", buySpin, awaitSpin},
        {Dialogs::PopupWheel, "video", buySpinAndOfferVideo, awaitSpin},
        {mineWheel(), "free", mineWith(11)},
        {mineWheel(), "countdown", mineWith(5, 3727)},
        {mineWheel(), "won", mineWith(15), spinForFree},
        {mineWheel(), "friend", mineWithFriend, spinForFree},
        {dailyBonus(4), "", onFacebook},
        {dailyBonus(1), "logged out"},
        {Dialogs::PopupGiftPayed, "", sendGifts},
        {Dialogs::PopupBonusPrize({parseJson(R"([{"type": "coins", "count": 100}])")}), "coins"},
        {Dialogs::PopupBonusPrize({parseJson(R"([{"type": "booster", "id": 17, "count": 3}])")}), "booster"},
        {Dialogs::PopupSaleCoins, "", offerFirstPurchase},
        {Dialogs::PopupStarterPack, "", [] { price(Connection::PREFIX_STARTER_PACK, "1.99"); }},
    };
}

} // namespace game
