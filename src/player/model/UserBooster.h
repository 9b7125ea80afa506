#pragma once

#include "engine/base/Dispatcher.h"
#include "player/model/Supply.h"

namespace game {

/// One item of the shop that the player owns or has owned. Only UserBoosters changes it.
class UserBooster : public Dispatcher {
public:
    /// After every change, but not for each second that is counted down.
    static constexpr const char* CHANGE = "change";
    static constexpr int PERMANENT = Supply::PERMANENT;

    static bool isVip(int id);
    /// The board booster that a shop pack (1 to 4) holds; any other id stands for itself.
    static int unpackedId(int id);

    explicit UserBooster(int id) : _id(id) {}

    int id() const { return _id; }
    /// A timed item has 1 until it ends.
    int count() const { return _supply.count; }
    /// Also when it has ended.
    bool isTime() const { return _supply.timeLeftSec != PERMANENT; }
    /// PERMANENT, or the seconds left by the server's clock. Reading may end the item, or bring it back.
    int timeLeftSec();

private:
    friend class OwnedBoosters;

    void setSupply(Supply supply);
    /// Nothing is left, and nothing comes back.
    void empty() { setSupply({.timeLeftSec = isTime() ? 0 : PERMANENT}); }

    const int _id;
    Supply _supply;
    bool _isClockBack = false; ///< and has been told
    bool _changed = true;      ///< since the collection last named it
};

} // namespace game
