#pragma once

#include "engine/formats/Value.h"
#include "player/model/UserBooster.h"

namespace game {

/// What the player owns of the shop's items. Every change goes into the current network's save at once. A
/// shop pack's id may be used for the booster that it holds.
class UserBoosters {
public:
    UserBoosters() = delete;

    /// On `inst()`, after every change. Its data is a `std::vector<int>` of the ids concerned, perhaps empty.
    static constexpr const char* CHANGE = "change";
    static Dispatcher& inst();

    // Asking.
    /// Also a record whose count is 0; none when the item was never owned.
    static UserBooster* getBooster(int id);
    static int getCountById(int id);
    static bool hasBooster(int id) { return getCountById(id) > 0; }
    /// The running subscription, or none.
    static UserBooster* getVIP();
    /// What each hit on a boss takes on top of its own worth: 0 to 3.
    static int getCurrentBoostToBossDamage();

    // Purchases, gifts and uses.
    /// A negative count uses items. A timed item gets `expiresSec` as its time left, or with `isAddTime` on top of it.
    static void addToBooster(int id, int count, int expiresSec = UserBooster::PERMANENT, bool isAddTime = false);
    /// An item for the coming level only; it is not saved.
    static void addToVirtualBooster(int id);
    static void clearVirtualBooster();
    /// Sets every count to 0; the records stay.
    static void clearBoosters();

    // The form of saves and replies: a list of {booster_id, count, expires, date, bought}.
    /// What the list does not name drops to 0; so does everything without a list. `replace` forgets all records first.
    static void updateFromArray(const Value& entries, bool replace = false);
    static Value toArray();
    /// The seconds that such an entry has left now, or PERMANENT.
    static int countExpires(const Value& entry) { return Supply::in(entry).timeLeftSec; }
    /// A change is on its way into the save, so a reply must not overwrite it.
    static bool needUpdate();
};

} // namespace game
