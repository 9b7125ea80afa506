#include "server/emulator/BoosterGrant.h"

#include "core/log/Log.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "server/emulator/ServerCommands.h"
#include "server/replies/UserMerge.h"

#include <algorithm>

namespace game {
namespace {

/// They go on with a lost level; the dialog that sold them does that, and nothing is left to own.
constexpr int SKIP_BOOSTERS[] = {ShopListItems::FIVE_MOVES, ShopListItems::ADD_TIME, ShopListItems::ADD_BOMB_LIVES};

} // namespace

BoosterGrant::BoosterGrant(int id, int amount) {
    if (std::ranges::count(SKIP_BOOSTERS, id)) {
        Log::i(ServerCommands::LOG_CH, "Game Continuation Boosters Skipped");
    } else if (id == ShopListItems::LIFE) {
        Log::i(ServerCommands::LOG_CH, "Bought Max Lives");
        _fillsLives = true;
    } else if (ShopListItems::isBossDamage(id)) {
        _virtualId = id;
    } else if (const Booster* booster = ShopListItems::getBoosterById(id)) {
        readPack(booster->boosters_pack());
        const Item item{.id = booster->replaceOnID() != 0 ? booster->replaceOnID() : id,
                        .count = amount != 0 ? amount : std::max(booster->getCount(), 1),
                        .expiresSec = booster->expiresSec() != 0 ? booster->expiresSec() : UserBooster::PERMANENT,
                        .isAddTime = booster->isAddTime()};
        Log::i(ServerCommands::LOG_CH, "Booster To Add ItemID", item.id, item.count, item.expiresSec);
        _items.push_back(item);
    } else {
        Log::i(ServerCommands::LOG_CH, "Add Unknown Booster", id);
        _items.push_back({id, amount != 0 ? amount : 1});
    }
    if (!_items.empty() && _items.back().id == ShopListItems::AMULET_OF_LIFE)
        _fillsLives = true;
}

void BoosterGrant::readPack(const Value& contents) {
    if (!contents.isObject())
        return Log::i(ServerCommands::LOG_CH, "Booster Without Boosters Pack");
    for (const auto& [key, count] : contents.entries()) {
        const int id = Value(key).toInt();
        if (key == "coins")
            _coins = count.toInt();
        else if (id != 0 && count.toInt() != 0)
            _items.push_back({id, count.toInt()});
        else
            Log::w(ServerCommands::LOG_CH, "No Numeric ID Provided", key);
    }
}

void BoosterGrant::giveToPlayer() const {
    // The user first: whoever hears of the boosters may read and write the save.
    const Value save = Saves::load("", false);
    addToUser(save);
    Saves::save(save);

    if (_virtualId != 0)
        UserBoosters::addToVirtualBooster(_virtualId);
    for (const Item& item : _items)
        UserBoosters::addToBooster(item.id, item.count, item.expiresSec, item.isAddTime);
    Saves::save(Value::object({{"user_boosters", UserBoosters::toArray()}}));
}

void BoosterGrant::addTo(const Value& save) const {
    if (save["user"].isObject())
        addToUser(save);
    if (save["user_boosters"].isList())
        for (const Item& item : _items)
            addToList(save["user_boosters"], item);
}

void BoosterGrant::addToUser(const Value& save) const {
    if (_coins != 0 && save["user"].has("coins"))
        UserMerge::addCoins(save["user"], _coins);
    if (_fillsLives)
        Lives::fill(save["user"], Saves::getUserMaxLivesFromSave(save));
}

void BoosterGrant::addToList(Value entries, const Item& item) {
    const int id = UserBooster::unpackedId(item.id);
    const auto all = entries.items();
    const auto found =
        std::find_if(all.begin(), all.end(), [id](const Value& entry) { return entry["booster_id"].toInt() == id; });
    Value entry = found != all.end() ? *found : Value::object({{"booster_id", id}});
    if (found == all.end())
        entries.push(entry);

    Supply supply = Supply::in(entry);
    supply.add(item.count, item.expiresSec, item.isAddTime);
    supply.writeTo(entry);
}

} // namespace game
