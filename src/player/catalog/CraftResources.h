#pragma once

#include "player/catalog/MineData.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// The catalog of craft items and mines. An item is its own record of "items", shared with all who read it; an id may
/// be given as a text or as a number.
class CraftResources {
public:
    CraftResources() = delete;

    /// Once, at the start, with "items", "mines" and "mines_config".
    static void init(const Value& items, const Value& mines, const Value& minesConfig);

    // What the files hold.
    /// Undefined for an unknown id.
    static Value getResource(const Value& id);
    /// "" for an unknown id.
    static std::string getResourceTextureName(const Value& id);
    static const std::vector<Ref<MineData>>& getMines();

    // What maps and dialogs may show. Mines and buildings are not open to players: the game never calls
    // `setMinesOpen`, so all of these find nothing.
    static void setMinesOpen(bool open);
    static MineData* getMineData(const Value& mineId);
    static MineData* getMineDataByName(std::string_view name);
    /// The mine that this level of the first world unlocks.
    static MineData* mineUnlock(int level);
    /// The sectors of its wheel, and the resources that it produces.
    static std::vector<ResourceItemData> getMineResources(const Value& mineId);
    static std::vector<int> getMineResourcesIds(const Value& mineId); ///< nothing here calls it
    /// How much of the resource all sectors of the wheel hold.
    static int getMineResourceCount(const Value& mineId, const Value& resourceId);
    static std::vector<Value> getResourceByType(std::string_view type);
    static std::vector<Value> getBuildingByBonus(std::string_view bonusKey);
    /// Restarts the mine's wait for a free spin. A cooldown of 0 keeps the one it has.
    static void updateMineTimeLeftToRestore(const Value& mineId, double timeLeft, int cooldown = 0);
};

} // namespace game
