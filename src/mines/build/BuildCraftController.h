#pragma once

#include "analytics/KeltoStat.h"
#include "engine/base/Callback.h"
#include "engine/formats/Value.h"
#include "server/Answer.h"
#include "ui/dialogs/DialogRequest.h"

#include <vector>

namespace game {

class CraftItemData;
class MapBuilding;

/// Buys resources and buildings for coins. A purchase outlives the dialog that asked for it, so it holds only values.
class BuildCraftController {
public:
    BuildCraftController() = delete;

    static constexpr double RETRY_MS = 500; ///< while another purchase is under way

    /// What a purchase of resources leads to.
    struct Order {
        Callback<> onBought;
        Callback<> onFailed;
        DialogRequest wayBack; ///< what the coin shop opens when it closes
    };

    /// One purchase runs at a time. False when the player is short of coins: the coin shop opens then, and the purchase
    /// is tried again when that closes.
    static bool buyItem(CraftItemData& item, int need, const Order& order);
    /// Buys one item by its entry of the catalog, whatever other purchase is under way.
    static void craftItem(const Value& entry, OnDone onDone = {}, const char* statFrom = KeltoStat::PAY_FROM_CRAFT);

    /// The buildings that have a place on the map, as their entries of the catalog.
    static std::vector<Value> getProvider();
    /// Buys one of them. Then the map goes there, the hammers work, and PopupBuff follows.
    static void buyBuilding(const Value& entry);
    /// The map tutorial's house, for nothing. It is saved only when that tutorial ends.
    static void craftTutorialItem(const Value& entry, MapBuilding& building);
    static void showFinished(const Value& entry);
};

} // namespace game
