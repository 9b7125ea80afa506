#pragma once

#include "tools/server/Exchange.h"

#include <cstdint>
#include <ctime>
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace backend {

constexpr int64_t DAY_SECONDS = 24 * 60 * 60;

/// By how many seconds this machine's local time is ahead of UTC then.
inline int64_t zoneOfThisMachine(std::time_t time) {
    std::tm local{};
    tzset(); // or a player who travels would stay in the zone of the start
    return localtime_r(&time, &local) ? local.tm_gmtoff : 0;
}

/// How the servers are set up. Every request reads them anew, so they may change at any time.
struct Settings {
    std::string address;          ///< where clients reach the servers: "http://127.0.0.1:8080"
    std::string dataFolder;       ///< what the packer wrote
    Value configuration;          ///< the game's "config.json" without addresses; its "auth_key" signs commands
    std::function<int64_t()> now; ///< Unix seconds
    /// That of the players, whose days begin at their own midnight.
    std::function<int64_t(int64_t time)> zone = zoneOfThisMachine;

    std::string country = "US";           ///< of every player: loopback tells none
    Value boosterActions = Value::list(); ///< the running sales
    Value coinActions = Value::list();
    Value firstPurchasePack;         ///< for those who have never paid; undefined for none
    std::set<int> firstPurchaseDays; ///< the whole days since their registration on which they get it; empty for all
    /// Coins that the support has given to all players of the save backend, the oldest first.
    std::vector<int> gifts;
    // The configuration names these two services only when they have something to give.
    Value offers = Value::list();
    Value banner;
    Value items = Value::object(); ///< the catalog of craft items, by id; none is open to players
    bool demandsUpdate = false;    ///< turns every client away as too old
    bool throwaway = false;        ///< what is kept goes with the server, so it may be told of anything
};

} // namespace backend
