#include "player/catalog/LocationList.h"

#include "engine/time/Clock.h"
#include "player/PlayerHost.h"
#include "player/User.h"
#include "player/catalog/Catalogs.h"
#include "player/model/UserLevels.h"

#include <algorithm>

namespace game {
namespace {

struct Worlds {
    int finalLevel = -1;
    int finalLevelMirelWorld = -1;
    std::vector<Location> locations;
    std::vector<Location> locationsMW;
    Value home;
};

struct Unlocking : Object {
    std::vector<LocationList::FriendUnlock> friends;
    int waitSeconds = 0;
    int countdown = 0;
};

Worlds& worlds() {
    return runState<Worlds>();
}

Location readLocation(const Value& entry) {
    return {.id = entry["id"].toInt(),
            .locId = entry["locId"].toInt(),
            .from = entry["from"].toInt(),
            .to = entry["to"].toInt(),
            .lock = entry["lock"].toInt(),
            .entry = entry};
}

std::vector<Location> mirelLocations(int levels) {
    constexpr int LENGTH = LocationList::LEVELS_PER_LOCATION;
    std::vector<Location> locations;
    for (int index = 0; index * LENGTH < levels; ++index)
        locations.push_back({.locId = LocationList::MIREL_TAG_OFFSET + 1 + index,
                             .from = index * LENGTH + 1,
                             .to = (index + 1) * LENGTH,
                             .isMW = true});
    return locations;
}

/// That number of the location that holds the level.
int numberAt(int level, int Location::*number) {
    if (player().level() == 0)
        return 1;
    for (const Location& location : worlds().locations)
        if (location.holds(level))
            return location.*number;
    return 0;
}

} // namespace

void LocationList::initList(const Value& file) {
    Worlds& all = worlds();
    if (file["data"].has("max_level"))
        all.finalLevel = file["data"]["max_level"].toInt();
    if (const int levels = file["data"]["mirelworld_max_level"].toInt(); levels > 0) {
        all.finalLevelMirelWorld = LEVELS_OFFSET + levels;
        all.locationsMW = mirelLocations(levels);
    }
    all.home = file["homeLocation"].orElse(all.home);
    all.locations.clear();
    for (const Value& entry : file["locations"].items())
        if (maxLocation() < all.finalLevel / LEVELS_PER_LOCATION)
            all.locations.push_back(readLocation(entry));
}

int LocationList::finalLevel() {
    return worlds().finalLevel;
}

int LocationList::finalLevelMirelWorld() {
    return worlds().finalLevelMirelWorld;
}

const std::vector<Location>& LocationList::locations() {
    return worlds().locations;
}

int LocationList::maxlevel() {
    return locations().empty() ? 0 : std::min(locations().back().to, finalLevel());
}

Value LocationList::homelocation() {
    return worlds().home;
}

int LocationList::levelOfLocation(int level) {
    return numberAt(finalLevel() > 0 ? std::min(level, finalLevel()) : level, &Location::id);
}

int LocationList::checkLocationLevel(int level) {
    return numberAt(level, &Location::locId);
}

int LocationList::lastLevelOfLocation(int id) {
    const auto found = std::ranges::find(locations(), id, &Location::id);
    return found == locations().end() ? 0 : found->to;
}

const std::vector<Location>& LocationList::locationsMW() {
    return worlds().locationsMW;
}

bool LocationList::isFirstLocationComplete() {
    return player().mirel_level() > LEVELS_OFFSET + LEVELS_PER_LOCATION;
}

void LocationList::initFriendsUnlock(const Value& records) {
    std::vector<FriendUnlock>& friends = runState<Unlocking>().friends;
    friends.clear();
    for (const Value& record : valuesById(records))
        friends.push_back({record["who_unlock_user_id"].toText(), record["level_id"].toInt()});
}

const std::vector<LocationList::FriendUnlock>& LocationList::getUnlockersFriend() {
    return runState<Unlocking>().friends;
}

void LocationList::setOpenLocationTimer(int seconds) {
    Unlocking& unlocking = runState<Unlocking>();
    cancel(unlocking.countdown);
    unlocking.waitSeconds = seconds;
}

void LocationList::checkStartOpenLocationTimer() {
    Unlocking& unlocking = runState<Unlocking>();
    const int level = player().level();
    const bool waitsAtTheGate =
        lastLevelOfLocation(levelOfLocation(level)) == level && UserLevels::getLevelRecord(level);
    if (pending(unlocking.countdown) || !waitsAtTheGate || unlocking.waitSeconds <= 0)
        return;
    const auto open = [&unlocking] {
        unlocking.waitSeconds = 0;
        playerHost().openLocation();
    };
    unlocking.countdown = after(unlocking.waitSeconds * 1000.0, open, &unlocking);
}

} // namespace game
