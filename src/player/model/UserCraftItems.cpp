#include "player/model/UserCraftItems.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
#include "player/saves/Saves.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

struct OwnedItems {
    std::vector<Value> entries;
};

std::vector<Value>& ownedItems() {
    return runState<OwnedItems>().entries;
}

/// Undefined when the player has no such entry.
Value entryOf(const Value& id) {
    const auto found =
        std::ranges::find_if(ownedItems(), [&](const Value& entry) { return entry["id"].looseEquals(id); });
    return found == ownedItems().end() ? Value() : *found;
}

int bonusOf(const Value& entry, std::string_view key) {
    return entry["type"].asText() == UserCraftItems::TYPE_BUILDING ? entry["bonus"][key].toInt() : 0;
}

void dropUnreachableAndAnnounce() {
    const int finalLevel = LocationList::finalLevel();
    std::erase_if(ownedItems(), [&](const Value& entry) {
        const bool unreachable = finalLevel != -1 && entry["level"].toInt() > finalLevel;
        if (unreachable)
            Log::i("[UserCraftItems]", "Delete Item With Level Over Limit", entry["id"]);
        return unreachable;
    });
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(UserCraftItems::UDATE_CRAFT_ITEMS));
}

} // namespace

const std::vector<Value>& UserCraftItems::list() {
    return ownedItems();
}

std::vector<Value> UserCraftItems::getItemsByType(std::string_view type) {
    std::vector<Value> entries = ownedItems();
    std::erase_if(entries, [&](const Value& entry) { return entry["type"].asText() != type; });
    return entries;
}

int UserCraftItems::getCountById(const Value& id) {
    return entryOf(id)["count"].toInt();
}

Value UserCraftItems::buildingToSuggest(std::string_view bonusKey) {
    for (const Value& building : CraftResources::getBuildingByBonus(bonusKey))
        if (!isUserHave(building["id"]) && player().level() >= building["level"].toInt())
            return building;
    return {};
}

int UserCraftItems::getBonus(std::string_view key, const std::vector<Value>& entries) {
    int sum = 0;
    for (const Value& entry : entries)
        sum += bonusOf(entry, key);
    return sum;
}

int UserCraftItems::getBuildingLifeTimeBonus() {
    int sum = 0;
    for (const Value& entry : ownedItems())
        sum += std::abs(bonusOf(entry, CraftItemData::BONUS_LIFE_RESTORE));
    return sum;
}

void UserCraftItems::setCount(const Value& id, int count) {
    if (Value entry = entryOf(id); entry.isObject())
        entry.set("count", count);
    else if (Value record = CraftResources::getResource(id); record.isObject())
        ownedItems().push_back(record.set("count", count));
}

void UserCraftItems::useCraftItem(const Value& id, int count) {
    if (isUserHave(id))
        setCount(id, getCountById(id) - count);
}

void UserCraftItems::setList(const Value& records) {
    Log::i("[UserCraftItems]", "Set List", records);
    for (const Value& record : records.items())
        if (record["id"].toNumber() > 0)
            setCount(record["id"], record["count"].toInt());
    dropUnreachableAndAnnounce();
}

void UserCraftItems::setListSoc(const Value& counts) {
    Log::i("[UserCraftItems]", "Set List Soc ", counts);
    for (const auto& [id, count] : counts.entries())
        if (count.toNumber() >= 0)
            setCount(id, count.toInt());
    dropUnreachableAndAnnounce();
    localSave();
}

void UserCraftItems::localSave() {
    // Copies: the catalog's records will carry the counts of whichever network comes next.
    Saves::save(Value::object({{"resources", Value::list(ownedItems()).copy()}}));
}

void UserCraftItems::clear() {
    ownedItems().clear();
}

} // namespace game
