#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

/// One sector of a mine's wheel.
struct ResourceItemData {
    /// From a record, or its JSON.
    explicit ResourceItemData(const Value& record);

    int id = 0;
    int count = 0;
    double dropChance = 0;
};

/// One mine: its wheel, what unlocks it, and the wait for its next free spin.
class MineData : public Dispatcher {
public:
    /// The time to restore was set.
    static constexpr const char* CHANGE = "change";

    /// From its entries in "mines" and, if there is one, in "mines_config".
    MineData(int id, const Value& entry, const Value& config);

    /// Whole seconds until the next free spin; 0 or below when one is due.
    int getTimeLeftToRestore() const;
    void setTimeLeftToRestore(double seconds);

    int id;
    int locationId; ///< two mines to a location
    std::string name;

    // The wheel.
    int cooldown;   ///< seconds between free spins
    int wheelPrice; ///< coins for a spin meanwhile
    bool retryForFriendAvailable;
    std::vector<ResourceItemData> resources; ///< its sectors, in order
    std::vector<std::string> itemsIDs;       ///< the two resources that it gives

    // On the map.
    int levelsToUnlock;
    int mineResource;              ///< the one that stands for it
    std::vector<int> resourcesIDs; ///< all that it produces
    Value restored;                ///< the stars needed for the stages "1" to "3"
    std::string locationName;      ///< its art

private:
    double _timeLeft = 0;
    std::int64_t _timeLeftAtMs = 0; ///< by `appTimer()`
};

} // namespace game
