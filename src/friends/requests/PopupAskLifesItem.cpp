#include "friends/requests/PopupAskLifesItem.h"

#include "server/Connection.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "state/CurrentNetwork.h"

namespace game {

PopupAskLifesItem::PopupAskLifesItem() : FriendCell(LONGEST_NAME) {}

bool PopupAskLifesItem::isFriendAllowedForRequest(const SocApiUser* user, int kind) {
    if (!user || kind == FriendRequest::FRIEND_REQUEST_SEND_GIFT)
        return user;
    const FriendsLock& locks = FriendsLock::instance();
    if (locks.isLocked(user->hash(), kind) || locks.isLocked(user->hash(), FriendRequest::FRIEND_REQUEST_INVITE))
        return false;
    return kind != FriendRequest::FRIEND_REQUEST_UNLOCK || !hasHelped(*user);
}

void PopupAskLifesItem::onConstructComplete() {
    FriendCell::onConstructComplete();
    if (CurrentNetwork::isFb())
        node("CheckBox").setPosition(0, 22);
    _vip = picture("Vip");
    _vip->setName("Vip");
    _vip->setScale(0.6);
    _vip->setPosition(-16, -10); // on the corner of the frame
    sprite("FriendAvatar").add(_vip);
}

void PopupAskLifesItem::showItem() {
    FriendCell::showItem();
    _vip->setVisible(data()->vip);
}

bool PopupAskLifesItem::mayBeAsked() const {
    return isFriendAllowedForRequest(data(), KIND);
}

void PopupAskLifesItem::onTap() {
    UserIdSelector& selection = UserIdSelector::instance();
    selection.select(data()->network_id);
    if (CurrentNetwork::isFb())
        return;
    // No owner: a friend who was asked must be locked, also when the page has been turned meanwhile.
    Connection::friendRequest(data()->network_id, KIND, 1,
                              [key = data()->hash()] { FriendsLock::instance().addToLock(key, KIND); });
    selection.clear();
}

} // namespace game
