#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <vector>

namespace game {

/// A stretch of levels on a map.
struct Location {
    bool holds(int level) const { return from <= level && level <= to; }

    int id = 0;    ///< its index for lookups by level; not unique
    int locId = 0; ///< its number: from 1 in the first world, from 101 in Mirel's
    int from = 0;  ///< in Mirel's world without the offset
    int to = 0;
    int lock = 0; ///< its place in the order of unlocking
    bool isMW = false;
    Value entry; ///< first world: the whole record, with its place, art, buildings and mines
};

/// How the levels of both worlds are grouped into locations, and what replies say about opening the next one.
class LocationList {
public:
    LocationList() = delete;

    /// Level n of Mirel's world has the id LEVELS_OFFSET + n.
    static constexpr int LEVELS_OFFSET = 1000;
    static constexpr int FIRST_MIREL_LEVEL = LEVELS_OFFSET + 1;
    static constexpr int LEVELS_PER_LOCATION = 15;
    /// Its location n has the `locId` MIREL_TAG_OFFSET + n.
    static constexpr int MIREL_TAG_OFFSET = 100;
    static constexpr int MAX_MOBILE_LOCATION = 15;
    /// Level k of mine m, from 0, has the id m × MINE_RANK + k.
    static constexpr int MINE_RANK = 10000;

    /// A friend who has helped to unlock a level.
    struct FriendUnlock {
        std::string who_unlock_user_id;
        int level_id = 0;
    };

    /// Once, at the start, with "locations_int".
    static void initList(const Value& file);

    // The last level of each world; -1 while unknown.
    static int finalLevel();
    static int finalLevelMirelWorld();

    // The first world.
    static const std::vector<Location>& locations();
    static int maxLocation() { return static_cast<int>(locations().size()); }
    /// The last level of the last location.
    static int maxlevel();
    /// The record "homeLocation"; undefined without one.
    static Value homelocation();
    /// The `id` of the level's location, beyond the world's end of the last one; 0 when there is none.
    static int levelOfLocation(int level);
    /// The `locId` of such a location, or 0. Both give 1 before the player is loaded.
    static int checkLocationLevel(int level);
    /// The last level of the first location with that `id`; 0 when there is none.
    static int lastLevelOfLocation(int id);

    // Mirel's world.
    static const std::vector<Location>& locationsMW();
    static bool isFirstLocationComplete(); ///< nothing here calls it

    // Opening the next location.
    static void initFriendsUnlock(const Value& records);
    static const std::vector<FriendUnlock>& getUnlockersFriend();
    /// Stops a running countdown and notes how long the next one takes.
    static void setOpenLocationTimer(int seconds);
    /// After every reply: starts the countdown when the player has won a location's last level.
    static void checkStartOpenLocationTimer();
};

} // namespace game
