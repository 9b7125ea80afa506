#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

/// A discount on one item of the shop.
struct BoosterAction {
    int id = 0; ///< of the item
    std::string name;
    int sale = 0;            ///< percent off
    int available_count = 0; ///< purchases that one player may make
    double timeleft = 0;     ///< seconds
};

/// The discounts that the save backend grants for a time. The player sees those for items that are unlocked, until
/// they are bought up; each network's save counts its own purchases. A visible one sets the sale of its Booster.
class ActionsBoosters {
public:
    ActionsBoosters() = delete;

    /// On `dispatcher()`: the actions, or which of them are visible, may have changed.
    static constexpr const char* CHANGE = "change";
    static Dispatcher& dispatcher();

    /// After the first authentication; from then on every authentication loads the list again.
    static void init();

    // The visible ones.
    static std::vector<BoosterAction> actions();
    static std::optional<BoosterAction> getAction(int boosterId);

    // The player's purchases in a sale that has a limit: an action, or one that stands in the catalog.
    /// Counts one. The last ends the sale.
    static void buyBooster(int boosterId);
    /// By the sale's name; `otherwise` before the first.
    static int buyCount(const std::string& sale, int otherwise = 0);
    static void setBuyCount(const std::string& sale, int count);
    /// Another save has come, with purchases of its own.
    static void recount();
};

} // namespace game
