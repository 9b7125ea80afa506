#include "player/catalog/ShopListItems.h"

#include "player/PlayerHost.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace game {
namespace {

struct Shop {
    std::vector<Ref<Booster>> items;
    std::vector<Ref<CraftItemData>> craftItems;
};

Shop& shop() {
    return runState<Shop>();
}

/// The greater stands first.
auto rankOf(const Ref<Booster>& item) {
    return std::tuple(item->unlocked(), item->need(), std::isnan(item->price()) ? 0 : item->price(), item->id());
}

template <class T, class Test>
T* firstOf(const std::vector<Ref<T>>& records, Test test) {
    const auto found = std::ranges::find_if(records, [&](const Ref<T>& record) { return test(*record); });
    return found == records.end() ? nullptr : found->get();
}

} // namespace

void ShopListItems::initList(const std::vector<Value>& entries) {
    std::vector<Ref<Booster>> items;
    for (const Value& entry : entries)
        if (entry["type"].asText() != Booster::TYPE_PURCHASE)
            items.push_back(make<Booster>(entry));
    std::ranges::stable_sort(items, std::greater(), rankOf);
    shop().items = std::move(items);
}

const std::vector<Ref<Booster>>& ShopListItems::getListItems() {
    return shop().items;
}

Booster* ShopListItems::getBoosterById(int id) {
    return firstOf(shop().items, [&](const Booster& item) { return item.id() == id; });
}

std::vector<Booster*> ShopListItems::getBoostersByLevel(int level) {
    std::vector<Booster*> opened;
    for (const Ref<Booster>& item : shop().items) {
        if (item->need() != level || std::exchange(item->alreadyOpen, true))
            continue;
        opened.push_back(item);
        playerHost().unlockFeature("booster", item->id(), "level_reached");
    }
    return opened;
}

bool ShopListItems::isSomeOfBoostersOpenAtLevel(int level, const std::vector<int>& ids) {
    return std::ranges::any_of(shop().items, [&](const Ref<Booster>& item) {
        return item->need() == level && std::ranges::count(ids, item->id()) > 0;
    });
}

bool ShopListItems::isBoosterUnlocked(int id) {
    const Booster* item = getBoosterById(id);
    return item && item->unlocked();
}

void ShopListItems::initCraftItemsList(const std::vector<Value>& entries) {
    shop().craftItems.clear();
    for (const Value& entry : entries)
        shop().craftItems.push_back(make<CraftItemData>(entry));
}

const std::vector<Ref<CraftItemData>>& ShopListItems::getCraftItems() {
    return shop().craftItems;
}

CraftItemData* ShopListItems::getCraftItem(const Value& id) {
    return firstOf(shop().craftItems, [&](const CraftItemData& item) { return item.id() == id.toText(); });
}

CraftItemData* ShopListItems::getCraftItemByName(std::string_view name) {
    return firstOf(shop().craftItems, [&](const CraftItemData& item) { return item.name() == name; });
}

} // namespace game
