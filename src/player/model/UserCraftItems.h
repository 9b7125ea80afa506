#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string_view>
#include <vector>

namespace game {

/// The resources and buildings that the player owns. An entry is the item's own record in CraftResources, with the
/// owned number in its `count`. An id may be given as a text or as a number.
class UserCraftItems {
public:
    UserCraftItems() = delete;

    static constexpr const char* TYPE_RESOURCE = "resource";
    static constexpr const char* TYPE_BUILDING = "building";
    static constexpr const char* HOUSE_ID = "40";
    static constexpr const char* BENCHS_ID = "41";
    static constexpr const char* TYPE_LOGS = "7";

    /// A NetworkEvent on `GLOBAL_DISPATCHER()`, after `setList` and `setListSoc`.
    static constexpr const char* UDATE_CRAFT_ITEMS = "updateCraftItems";

    // Asking.
    static const std::vector<Value>& list();
    static std::vector<Value> getItemsByType(std::string_view type); ///< nothing here calls it
    static int getCountById(const Value& id);
    static bool isUserHave(const Value& id) { return getCountById(id) > 0; }

    /// The first building with that bonus that the player has reached and not built; undefined without one.
    static Value buildingToSuggest(std::string_view bonusKey);

    // What the buildings among the entries give, whatever their count.
    static int getBonus(std::string_view key, const std::vector<Value>& entries = list());
    /// Seconds off the refill of a life.
    static int getBuildingLifeTimeBonus();

    // Changing one item; nothing is saved or announced. An id that the catalog lacks is ignored.
    static void setCount(const Value& id, int count);
    /// Sets the count, too.
    static void addCraftItem(const Value& id, int count) { setCount(id, count); }
    /// Takes from an item that has a count above 0, also more than it has.
    static void useCraftItem(const Value& id, int count = 1);

    // Saves and replies. Items that they do not name keep their counts.
    /// A list of {id, count}.
    static void setList(const Value& records);
    /// An object of counts by id; the result is saved.
    static void setListSoc(const Value& counts);
    static void localSave();
    static void clear();
};

} // namespace game
