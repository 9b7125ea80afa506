#include "friends/requests/PopupAskLifesItem.h"

#include "server/Connection.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "state/CurrentNetwork.h"

namespace game {
namespace {

constexpr int KIND = FriendRequest::FRIEND_REQUEST_LIFE;
constexpr size_t LONGEST_NAME = 20;
constexpr Point BOX_PLACE{0, 22};
constexpr double VIP_SCALE = 0.6;
constexpr Point VIP_PLACE{-16, -10}; ///< on the corner of the frame

} // namespace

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
        node("CheckBox").setPosition(BOX_PLACE);
    _vip = picture("Vip");
    _vip->setName("Vip");
    _vip->setScale(VIP_SCALE);
    _vip->setPosition(VIP_PLACE);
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
