#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

namespace game {

/// One item of the shop that the player owns or has owned. Only UserBoosters changes it.
class UserBooster : public Dispatcher {
public:
    /// After every change, but not for each second that is counted down.
    static constexpr const char* CHANGE = "change";
    static constexpr int PERMANENT = -1;

    static bool isVip(int id);
    /// The board booster that a shop pack (1 to 4) holds; any other id stands for itself.
    static int unpackedId(int id);

    explicit UserBooster(int id) : _id(id) {}

    int id() const { return _id; }
    /// A timed item has 1 until it ends.
    int count() const { return _count; }
    /// Also when it has ended.
    bool isTime() const { return _timeLeftSec != PERMANENT; }
    /// PERMANENT, or the seconds left by the server's clock. Reading may end the item.
    int timeLeftSec();

private:
    friend class OwnedBoosters;

    /// An item without a count has no time left, and the other way round. `date` is that of a save's entry.
    void assign(int count, int timeLeftSec, int date = 0);

    const int _id;
    int _count = 0;
    int _timeLeftSec = PERMANENT;
    int _countedUntil = 0;     ///< server seconds
    bool _isClockBack = false; ///< behind that
    bool _changed = true;      ///< since the collection last named it
};

} // namespace game
