#include "social/friends/FriendsLock.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "state/Dispatchers.h"
#include "state/ServerClock.h"
#include "ui/controls/GuiEvent.h"

#include <algorithm>
#include <cmath>

namespace game {

FriendsLock& FriendsLock::instance() {
    return runState<FriendsLock>();
}

bool FriendsLock::isLocked(std::string_view key, int kind) const {
    return std::any_of(_locks.begin(), _locks.end(), [&](const Lock& lock) {
        return lock.friend_id == key && (kind == ANY_KIND || lock.request_id == kind) && lock.holds();
    });
}

int FriendsLock::countOfLockedById(int kind) const {
    return static_cast<int>(std::count_if(
        _locks.begin(), _locks.end(), [kind](const Lock& lock) { return lock.request_id == kind && lock.holds(); }));
}

bool FriendsLock::addToLock(const std::string& key, int kind) {
    Log::i("[FriendsLock]::addToLock", key, kind);
    if (isLocked(key, kind)) {
        Log::i("[FriendsLock]::addToLock - already locked", key);
        return false;
    }
    put(key, kind, 0);
    displayDispatcher().dispatch(GuiEvent(GuiEvent::UI_UPDATE_FRIENDS));
    return true;
}

void FriendsLock::setList(const Value& records) {
    for (const Value& record : records.items())
        put(record["friend_id"].toText(), record["request_id"].orElse(ANY_KIND).toInt(), record["until"].toNumber());
}

void FriendsLock::clearLockListByRequestId(int kind) {
    std::erase_if(_locks, [kind](const Lock& lock) { return lock.request_id == kind; });
}

void FriendsLock::put(const std::string& key, int kind, double until) {
    constexpr double DAY = 86'400;
    const double now = ServerClock::getUnixTime();
    std::erase_if(_locks, [&](const Lock& old) { return old.friend_id == key && old.request_id == kind; });
    _locks.push_back({key, kind, now, until > 0 ? until - now : DAY});
}

/// The clock may also go back: it was ahead when the lock was made.
bool FriendsLock::Lock::holds() const {
    return std::abs(ServerClock::getUnixTime() - since) < seconds;
}

} // namespace game
