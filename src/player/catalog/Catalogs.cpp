#include "player/catalog/Catalogs.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"

#include <algorithm>

namespace game {

void initCatalogs() {
    initCatalogs([](std::string_view name) { return TesselAssets::instance().getConfig(name); });
}

void initCatalogs(const std::function<Value(std::string_view name)>& document) {
    LocationList::initList(document("locations_int"));
    Log::add("::auth_ok - Craft From Config");
    CraftResources::init(document("items"), document("mines"), document("mines_config"));
    SeedPacksList::initList(document("coins_packs"));
    ShopListItems::initList(valuesById(document("boosters")));
}

std::vector<Value::Entry> entriesById(const Value& table) {
    std::vector<Value::Entry> entries;
    for (const Value& item : table.items())
        entries.push_back({std::to_string(entries.size()), item});
    for (const Value::Entry& entry : table.entries())
        entries.push_back(entry);
    std::ranges::stable_sort(entries, {}, [](const Value::Entry& entry) { return Value(entry.key).toInt64(); });
    return entries;
}

std::vector<Value> valuesById(const Value& table) {
    std::vector<Value> values;
    for (const Value::Entry& entry : entriesById(table))
        values.push_back(entry.value);
    return values;
}

} // namespace game
