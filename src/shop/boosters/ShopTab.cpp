#include "shop/boosters/ShopTab.h"

#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"

#include <algorithm>

namespace game {
namespace {

using Items = std::vector<Booster*>;

constexpr double NEWCOMER_DAYS = 7;

/// The one subscription that the shop shows: the running one, else a short one for newcomers and a long one for others.
int vipOfferId() {
    if (const UserBooster* running = UserBoosters::getVIP())
        return running->id();
    return player().dayAfterRegister() < NEWCOMER_DAYS ? ShopListItems::VIP_SUBSCRIPTION_3_DAY
                                                       : ShopListItems::VIP_SUBSCRIPTION_30_DAY;
}

/// From the catalog's last to its first: the order of what the sorts leave open.
template <class Wanted>
Items walkBackwards(Wanted wanted) {
    const std::vector<Ref<Booster>>& catalog = ShopListItems::getListItems();
    Items items;
    for (auto item = catalog.rbegin(); item != catalog.rend(); ++item)
        if (wanted(**item))
            items.push_back(*item);
    return items;
}

Items everything() {
    Items items = walkBackwards([offer = vipOfferId()](const Booster& item) {
        return item.showInShop() && (item.isAmulet() || item.type() == Booster::TYPE_BOOSTER) &&
               (!UserBooster::isVip(item.id()) || item.id() == offer);
    });
    const auto firstLocked = std::stable_partition(items.begin(), items.end(), std::mem_fn(&Booster::unlocked));
    std::ranges::stable_sort(items.begin(), firstLocked, std::greater(), &Booster::price);
    std::ranges::stable_sort(firstLocked, items.end(), {},
                             [](const Booster* item) { return std::pair(item->need(), item->price()); });
    std::ranges::stable_sort(items, std::greater(), &Booster::priority);
    return items;
}

Items superOffer() {
    return walkBackwards([offer = vipOfferId()](const Booster& item) { return item.id() == offer; });
}

Items boosters() {
    Items items =
        walkBackwards([](const Booster& item) { return item.showInShop() && item.type() == Booster::TYPE_BOOSTER; });
    std::ranges::stable_sort(items, {}, &Booster::need);
    return items;
}

constexpr ShopTab TABS[] = {
    {"tab_all", "BtnShopStore", "BtnShopStorePressed", everything},
    {"tab_action", "BtnShopSpecial", "BtnShopSpecialPressed", superOffer},
    {"tab_booster", "BtnShopBoosters", "BtnShopBoostersPressed", boosters},
};

} // namespace

std::span<const ShopTab> ShopTab::all() {
    return TABS;
}

} // namespace game
