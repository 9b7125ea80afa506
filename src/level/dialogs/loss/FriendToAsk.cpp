/*
 * Picks one friend at random to propose and remembers the choice by id, not by pointer, since the
 * list is fetched anew on each call. Those passed over are left out until nobody else remains.
 */
#include "level/dialogs/loss/FriendToAsk.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "server/Connection.h"
#include "state/SocApiUser.h"

namespace game {

FriendToAsk& FriendToAsk::instance() {
    return runState<FriendToAsk>();
}

const SocApiUser* FriendToAsk::propose() {
    const std::vector<Ref<SocApiUser>> candidates = Connection::getFriends(Connection::FRIEND_REQUEST_INVITE);
    if (candidates.empty()) {
        Log::i("[PopupPrefail]", "Unable Get Friend No Friends Available");
        return nullptr;
    }
    // The earlier choice stands while that friend is still on the list; otherwise a new one is
    // drawn.
    for (const SocApiUser* candidate : candidates)
        if (candidate->network_id == _requestCurrentFriendID)
            return candidate;

    std::vector<Ref<SocApiUser>> fresh = candidates;
    std::erase_if(fresh, [this](const SocApiUser* one) { return _requestShownFriendsIDs.contains(one->network_id); });
    // With A, B and C all passed over, the round starts again with all three, so even the last one
    // refused may come up next.
    if (fresh.empty()) {
        fresh = candidates;
        _requestShownFriendsIDs.clear();
    }
    const SocApiUser* chosen = *Utils::arrayRandomPop(fresh);
    _requestCurrentFriendID = chosen->network_id;
    return chosen;
}

void FriendToAsk::passOver() {
    // Moves the current id into the set and empties it in one step, so the next call draws anew.
    _requestShownFriendsIDs.insert(std::exchange(_requestCurrentFriendID, {}));
}

} // namespace game
