#include "social/friends/FriendsLock.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "state/Dispatchers.h"
#include "ui/controls/GuiEvent.h"

#include <algorithm>

namespace game {

FriendsLock& FriendsLock::instance() {
    return runState<FriendsLock>();
}

bool FriendsLock::isLocked(std::string_view key, int kind) const {
    return std::any_of(_locks.begin(), _locks.end(), [&](const Lock& lock) {
        return lock.friend_id == key && (kind == ANY_KIND || lock.request_id == kind);
    });
}

int FriendsLock::countOfLockedById(int kind) const {
    return static_cast<int>(
        std::count_if(_locks.begin(), _locks.end(), [kind](const Lock& lock) { return lock.request_id == kind; }));
}

bool FriendsLock::addToLock(const std::string& key, int kind) {
    Log::i("[FriendsLock]::addToLock", key, kind);
    if (isLocked(key, kind)) {
        Log::i("[FriendsLock]::addToLock - already locked", key);
        return false;
    }
    _locks.push_back({key, kind});
    displayDispatcher().dispatch(GuiEvent(GuiEvent::UI_UPDATE_FRIENDS));
    return true;
}

void FriendsLock::setList(const Value& records) {
    for (const Value& record : records.items()) {
        Lock lock{record["friend_id"].toText(), record["request_id"].orElse(ANY_KIND).toInt()};
        if (!isLocked(lock.friend_id, lock.request_id))
            _locks.push_back(std::move(lock));
    }
}

void FriendsLock::clearLockListByRequestId(int kind) {
    std::erase_if(_locks, [kind](const Lock& lock) { return lock.request_id == kind; });
}

} // namespace game
