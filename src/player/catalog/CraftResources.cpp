#include "player/catalog/CraftResources.h"

#include "core/log/Log.h"
#include "player/PlayerHost.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/CraftItemData.h"

#include <algorithm>

namespace game {
namespace {

/// These buildings are put beyond every level of the first world.
constexpr std::string_view WITHHELD_BUILDINGS[] = {"Well", "Lake2", "Treehouse"};
constexpr int WITHHELD_LEVEL = 500;

struct Crafts {
    Value itemsByKey;
    std::vector<Value> items; ///< the same records, in the order of their ids
    std::vector<Ref<MineData>> mines;
    bool minesOpen = false;
};

Crafts& crafts() {
    return runState<Crafts>();
}

template <class Test>
MineData* openMine(Test test) {
    for (const Ref<MineData>& mine : crafts().mines)
        if (crafts().minesOpen && test(*mine))
            return mine;
    return nullptr;
}

} // namespace

void CraftResources::init(const Value& items, const Value& mines, const Value& minesConfig) {
    Crafts& all = crafts();
    all.mines.clear();
    for (const auto& [key, entry] : entriesById(mines))
        all.mines.push_back(make<MineData>(Value(key).toInt(), entry, minesConfig[key]));
    all.itemsByKey = items;
    all.items = valuesById(items);
    for (Value item : all.items)
        if (std::ranges::count(WITHHELD_BUILDINGS, item["name"].asText()) > 0)
            item.set("level", WITHHELD_LEVEL);
}

Value CraftResources::getResource(const Value& id) {
    const std::vector<Value>& items = crafts().items;
    const auto found = std::ranges::find_if(items, [&](const Value& item) { return item["id"].looseEquals(id); });
    return found == items.end() ? Value() : *found;
}

std::string CraftResources::getResourceTextureName(const Value& id) {
    return crafts().itemsByKey[id.toText()]["name"].toText();
}

const std::vector<Ref<MineData>>& CraftResources::getMines() {
    return crafts().mines;
}

void CraftResources::setMinesOpen(bool open) {
    crafts().minesOpen = open;
}

MineData* CraftResources::getMineData(const Value& mineId) {
    return openMine([&](const MineData& mine) { return mineId.looseEquals(mine.id); });
}

MineData* CraftResources::getMineDataByName(std::string_view name) {
    return openMine([&](const MineData& mine) { return mine.name == name; });
}

MineData* CraftResources::mineUnlock(int level) {
    return openMine([&](const MineData& mine) { return mine.levelsToUnlock == level; });
}

std::vector<ResourceItemData> CraftResources::getMineResources(const Value& mineId) {
    const MineData* mine = getMineData(mineId);
    return mine ? mine->resources : std::vector<ResourceItemData>();
}

std::vector<int> CraftResources::getMineResourcesIds(const Value& mineId) {
    const MineData* mine = getMineData(mineId);
    return mine ? mine->resourcesIDs : std::vector<int>();
}

int CraftResources::getMineResourceCount(const Value& mineId, const Value& resourceId) {
    int count = 0;
    for (const ResourceItemData& sector : getMineResources(mineId))
        if (resourceId.looseEquals(sector.id))
            count += sector.count;
    return count;
}

std::vector<Value> CraftResources::getResourceByType(std::string_view type) {
    std::vector<Value> found;
    for (const Value& item : crafts().items)
        if (crafts().minesOpen && item["type"].asText() == type)
            found.push_back(item);
    return found;
}

std::vector<Value> CraftResources::getBuildingByBonus(std::string_view bonusKey) {
    std::vector<Value> buildings = getResourceByType(CraftItemData::TYPE_BUILDING);
    std::erase_if(buildings, [&](const Value& building) { return !building["bonus"].has(bonusKey); });
    return buildings;
}

void CraftResources::updateMineTimeLeftToRestore(const Value& mineId, double timeLeft, int cooldown) {
    Log::i("[CraftResources]", "Update Mine Restore Time", mineId, timeLeft, cooldown);
    MineData* mine = getMineData(mineId);
    if (!mine)
        return;
    if (cooldown != 0)
        mine->cooldown = cooldown;
    mine->setTimeLeftToRestore(timeLeft);
    playerHost().mineTimeChanged(*mine);
}

} // namespace game
