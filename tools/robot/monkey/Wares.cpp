#include "robot/monkey/Wares.h"

#include "assets/TesselAssets.h"
#include "engine/formats/Numbers.h"
#include "match3/screen/BoosterControls.h"
#include "player/actions/ActionsCoins.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBooster.h"
#include "player/saves/Saves.h"
#include "robot/journey/Sight.h"
#include "server/Connection.h"
#include "showroom/Inspection.h"
#include "state/ServerClock.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/shop/ShopItemRenderer.h"

#include <algorithm>

namespace game::Wares {
namespace {

using Items = ShopListItems;

constexpr int SECTORS = 8;
constexpr int POINTER_SECTOR = 2; ///< the one at the pointer before the wheel has turned
constexpr int PACKED = 16;        ///< from the id of a pack of three to that of its booster
constexpr int LAST_PACK = 4;

/// They act at once, and leave nothing to own.
constexpr int FLEETING[] = {Items::FIVE_MOVES,      Items::ADD_TIME,           Items::ADD_BOMB_LIVES, Items::LIFE,
                            Items::BOSS_MIN_DAMAGE, Items::BOSS_MIDDLE_DAMAGE, Items::BOSS_MAX_DAMAGE};

/// The buttons that sell the same in every dialog.
const std::map<std::string, int> ITEM_OF_BUTTON = {
    {"Btn1Green_1", Items::LIFE},
    {"Btn1Green_2", Items::AMULET_OF_LIFE},
    {"BtnStartVioletBoss", Items::BOSS_MIN_DAMAGE},
    {"BtnStartOrangeBoss", Items::BOSS_MIDDLE_DAMAGE},
    {"BtnStartGreenBoss", Items::BOSS_MAX_DAMAGE},
};

/// By the picture of the offer.
int continuationIn(TesselBaseDialog& offer) {
    if (offer.id() == Dialogs::PopupPrefailBoss || Sight::named(offer, "BlockMoves") ||
        Sight::named(offer, "BlockMovesBomb"))
        return Items::BOOST_MOVES;
    return Sight::named(offer, "BlockBomb") ? Items::ADD_BOMB_LIVES : Items::ADD_TIME;
}

/// None for a node that sells nothing.
std::optional<int> itemOf(DisplayObject& button, TesselBaseDialog& shown) {
    const DialogRequest& dialog = shown.request();
    const std::string& name = button.name();
    if (ITEM_OF_BUTTON.contains(name))
        return ITEM_OF_BUTTON.at(name);
    if (name == "Btn5Green")
        return continuationIn(shown);
    if (const auto* single = dialog.record<BuyBoosterData>(); single && name == "BtnBuyCoins")
        return single->item;
    if (const auto* sale = dialog.record<SaleShopData>(); sale && name == "BtnBuyCoins")
        return sale->booster;
    if (name.starts_with("Btn1Green"))
        for (DisplayObject* above = &button; above; above = above->parent())
            if (auto* row = dynamic_cast<ShopItemRenderer*>(above))
                return row->data().booster ? row->data().booster->id() : 0;
    if ((dialog.id == Dialogs::PopupWheel2 && name == "Button4Green") ||
        (dialog.id == Dialogs::PopupBuildMobile && name == "BtnBuy"))
        return 0;
    return std::nullopt;
}

std::optional<int> priceOn(DisplayObject& button) {
    for (const std::string& text : Inspection::textsOf(button))
        if (!text.empty() && text.find_first_not_of("0123456789") == text.npos)
            return std::stoi(text);
    return std::nullopt;
}

Offer offerOf(int item, int price) {
    return {item, price, std::min(price, chargedFor(item).value_or(price))};
}

/// A booster that the player lacks is bought by a tap on its place in the level's tray.
std::optional<Offer> trayOffer(const DisplayObject& button) {
    for (int place = 1; const int booster : BoosterControls::BOOSTERS)
        if (button.name() == concat("ItemBooster", place++))
            return offerOf(booster, *chargedFor(booster));
    return std::nullopt;
}

Value prizes() {
    return TesselAssets::instance().getConfig("wheel_of_fortune_fb")["prizes"];
}

/// Its type is "coins_" and their number, or another word and the id of an item.
Deal prize(const Value& record) {
    const std::string type = record["type"].toText();
    const int number = std::stoi(type.substr(type.find('_') + 1));
    return type.starts_with("coins") ? Deal{{{COINS, number}}} : item(number, std::max(record["count"].toInt(), 1));
}

} // namespace

std::optional<int> chargedFor(int item) {
    const Booster* entry = Items::getBoosterById(item);
    return entry ? std::optional(entry->chargedPrice()) : std::nullopt;
}

std::optional<Offer> offerAt(DisplayObject& touched) {
    TesselBaseDialog* dialog = DialogManager::currentDialog();
    for (DisplayObject* node = &touched; node; node = node->parent()) {
        if (const std::optional<Offer> offer = trayOffer(*node))
            return offer;
        if (const std::optional<int> item = dialog ? itemOf(*node, *dialog) : std::nullopt)
            if (const std::optional<int> price = priceOn(*node))
                return offerOf(*item, *price);
    }
    return std::nullopt;
}

Deal item(int id, int count) {
    Deal deal{.fillsLives = id == Items::LIFE || id == Items::AMULET_OF_LIFE};
    if (id == 0 || std::ranges::count(FLEETING, id) > 0)
        return deal;
    const Booster& entry = *Items::getBoosterById(id);
    deal.change[id <= LAST_PACK ? id + PACKED : id] = entry.isTime() ? entry.expiresSec()
                                                      : count > 0    ? count
                                                                     : entry.getCount();
    for (const auto& [content, amount] : entry.boosters_pack().entries())
        deal.change[content == "coins" ? COINS : std::stoi(content)] += amount.toInt();
    return deal;
}

/// Its days as a VIP lengthen a running subscription to that many.
Deal building(const CraftItemData& entry, const Stock& before) {
    Deal deal{{{COINS, -entry.getPrice()}}};
    constexpr int DAY_SEC = 86'400;
    const int seconds = entry.bonus()[CraftItemData::BONUS_VIP].toInt() * DAY_SEC;
    const auto running = std::ranges::find_if(before, UserBooster::isVip, &Stock::value_type::first);
    if (running == before.end())
        deal.change[Items::VIP_SUBSCRIPTION_3_DAY] = seconds;
    else
        deal.change[running->first] = std::max(0, seconds - running->second);
    return deal;
}

Deal reward(const Value& record) {
    const int count = record["count"].toInt();
    const std::string type = record["type"].toText();
    if (type == "coins")
        return {{{COINS, count}}};
    return item(record["id"].orElse(type.substr(type.find('_') + 1)).toInt(), count);
}

Deal goods(const Value& record) {
    Deal deal{{{COINS, record["coins"].toInt()}}};
    for (const Value& id : record["boosters"].items())
        if (Items::getBoosterById(id.toInt())) // the mark of a first purchase is none
            for (const auto& [content, amount] : item(id.toInt(), 1).change)
                deal.change[content] += amount;
    return deal;
}

Stock stockIn(const Value& save) {
    Stock stock{{COINS, save["user"]["coins"].toInt()}};
    for (const Value& entry : save["user_boosters"].items()) {
        const int id = entry["booster_id"].toInt(), count = entry["count"].toInt();
        const Booster* item = Items::getBoosterById(id);
        if (const int amount = item && item->isTime() ? entry["expires"].toInt() : count; item && count > 0)
            stock[id] = amount;
    }
    return stock;
}

Stock waitsIn(const Value& save) {
    Stock waits;
    for (const Value& entry : save["user_boosters"].items())
        waits[entry["booster_id"].toInt()] = static_cast<int>(ServerClock::getUnixTime() - entry["date"].toInt64());
    return waits;
}

std::set<int> winsIn(const Value& save) {
    std::set<int> wins;
    for (const Value& record : save["levels"].items())
        wins.insert(record["level_id"].toInt());
    return wins;
}

std::set<std::string> buildingsIn(const Value& save) {
    std::set<std::string> buildings;
    for (const Value& entry : save["resources"].items())
        if (const CraftItemData* item = Items::getCraftItem(entry["id"]);
            item && item->type() == CraftItemData::TYPE_BUILDING && entry["count"].toInt() > 0)
            buildings.insert(item->id());
    return buildings;
}

int spinsIn(const Value& save) {
    return save[Saves::WHEEL_BOUGHT].toInt() + (save[Saves::WHEEL_PRIZE].isObject() ? 1 : 0);
}

std::vector<Deal> product(const std::string& id) {
    if (id == Connection::PREFIX_STARTER_PACK)
        return {item(Items::STARTER_PACK_2_ID)};
    if (id == Connection::PREFIX_WHEEL) {
        std::vector<Deal> deals;
        for (const auto& [sector, record] : prizes().entries())
            deals.push_back(prize(record));
        return deals;
    }
    if (id.starts_with(Connection::PREFIX_ORDER_FIRST_PACK))
        return {{{{COINS, SeedPacksList::firstPurchaseItem()->count + SeedPacksList::firstPurchaseItem()->bonus}}}};
    const CoinPack& pack = *SeedPacksList::getListedPack(id.substr(id.rfind('_') + 1));
    const CoinAction sale = ActionsCoins::getAction(pack.id).value_or(CoinAction());
    Deal deal = sale.booster != 0 ? item(sale.booster, 1) : Deal();
    deal.change[COINS] += pack.count + pack.bonus + sale.bonus;
    return {deal};
}

Deal prizeAtPointer(DisplayObject& dialog) {
    DisplayObject& wheel = *Sight::named(dialog, "WheelOfFortune");
    const int turned = toInt32(roundHalfUp(wheel.rotation() / (2 * PI) * SECTORS));
    const int sector = ((POINTER_SECTOR - turned) % SECTORS + SECTORS) % SECTORS;
    // The won picture is hidden while it is shown large.
    const Sprite* place = Sight::named(wheel, concat("WheelItem", sector + 1))->asSprite();
    const Sprite* pictures = place->find("ContainerImage")->asSprite();
    for (const auto& [index, record] : prizes().entries())
        if (pictures->find(record["image"].toText()))
            return prize(record);
    throw Error("The sector at the wheel's pointer shows no prize");
}

} // namespace game::Wares
