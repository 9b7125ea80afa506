#include "player/actions/SaleBoosterAction.h"

#include "engine/formats/Numbers.h"
#include "player/catalog/ShopListItems.h"

#include <cmath>

namespace game {

int SaleBoosterAction::getSalePriceBooster(const Booster& booster) {
    for (const Ref<Booster>& item : ShopListItems::getListItems())
        if (item->name() == booster.name() && item->unlocked() &&
            (item->type() == Booster::TYPE_BOOSTER || item->isAmulet()))
            return toInt32(std::ceil(item->price() * discount));
    return booster.getPrice();
}

} // namespace game
