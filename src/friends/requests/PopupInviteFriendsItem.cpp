/*
 * Decides which request a friend in the invite dialog would get, whether they may get it, and what
 * a tap does to the shared selection. InviteMode, held by each cell, turns the dialog's settings
 * into a kind of request; the cell passes the kind for its own friend to the static check, which
 * asks the singletons FriendsLock and UserIdSelector. Taps go to that same UserIdSelector, so the
 * number compared with the gift's limit covers the whole dialog and not just one cell.
 */
#include "friends/requests/PopupInviteFriendsItem.h"

#include "player/catalog/Booster.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "state/CurrentNetwork.h"
#include "ui/hint/HintMarker.h"

namespace game {
namespace {

using Kind = FriendRequest;

constexpr size_t LONGEST_NAME = 15;
constexpr double ROOM_BELOW = 30;
constexpr double HINT_SIZE = 15;

} // namespace

int InviteMode::kind() const {
    // A gift wins over the panel flag: with both set the dialog still sends the paid gift.
    if (gift)
        return Kind::PAID_GIFT_FROM_FRIEND;
    return isFromLeftFriendPanel ? Kind::FRIEND_REQUEST_COIN : Kind::FRIEND_REQUEST_INVITE;
}

int InviteMode::kindFor(const std::string& friendId) const {
    // Only a coin request can change here, into an invitation; gifts and plain invitations keep
    // their kind.
    const bool needsInvitation = kind() == Kind::FRIEND_REQUEST_COIN && !FriendsAppList::issetFriendById(friendId);
    return needsInvitation ? Kind::FRIEND_REQUEST_INVITE : kind();
}

std::optional<int> InviteMode::giftsLeft() const {
    // Empty is not the same as 0: outside a sale, or with a limit of 0 or less, nobody is held
    // back. A limit of 5 with 3 bought gives 2.
    if (!gift || !gift->isSale() || gift->actionLimitBuy() <= 0)
        return std::nullopt;
    return gift->actionLimitBuy() - gift->buyCount();
}

PopupInviteFriendsItem::PopupInviteFriendsItem(InviteMode mode) : FriendCell(LONGEST_NAME), _mode(mode) {}

double PopupInviteFriendsItem::h() const {
    return FriendCell::h() + ROOM_BELOW;
}

bool PopupInviteFriendsItem::hasJoined(const SocApiUser* user) {
    return FriendsLock::instance().isLocked(user->hash(), Kind::FRIEND_ACCEPTED_INVITATION);
}

bool PopupInviteFriendsItem::isFriendAllowedForRequest(const SocApiUser* user, int kind, const InviteMode& mode) {
    // The null test has to come first, because hasJoined() dereferences the user.
    if (!user || (kind == Kind::FRIEND_REQUEST_INVITE && hasJoined(user)))
        return false;
    if (kind == Kind::PAID_GIFT_FROM_FRIEND) {
        const UserIdSelector& selection = UserIdSelector::instance();
        // Must precede the limit: with 2 gifts left and 2 friends selected, those two would
        // otherwise be refused as well.
        if (selection.isSelected(user->network_id))
            return true;
        // The signed size keeps the comparison right when more were bought than the limit allows
        // and the rest is negative.
        if (const std::optional<int> left = mode.giftsLeft(); left && std::ssize(selection.getSelected()) >= *left)
            return false;
    }
    const bool onceALevel = kind == Kind::PAID_GIFT_FROM_FRIEND || kind == Kind::FRIEND_REQUEST_UNLOCK ||
                            kind == Kind::FRIEND_REQUEST_SEND_GIFT;
    return !FriendsLock::instance().isLocked(user->hash(), kind) && !(onceALevel && hasHelped(*user));
}

void PopupInviteFriendsItem::onConstructComplete() {
    FriendCell::onConstructComplete();
    showNode("CheckBox", CurrentNetwork::isFb());
    touchArea().setHintSize(HINT_SIZE);
}

void PopupInviteFriendsItem::showItem() {
    FriendCell::showItem();
    touchArea().setHint(data()->nameSurname());
}

bool PopupInviteFriendsItem::mayBeAsked() const {
    return isFriendAllowedForRequest(data(), _mode.kindFor(data()->network_id), _mode);
}

void PopupInviteFriendsItem::onRefused() {
    if (!_mode.gift)
        FriendCell::onRefused();
}

void PopupInviteFriendsItem::onTap() {
    const bool selected = UserIdSelector::instance().select(data()->network_id);
    // Off Facebook the selection is emptied right after the tap and no event goes out, so nothing
    // stays selected.
    if (!CurrentNetwork::isFb())
        return UserIdSelector::instance().clear();
    Event toggled(TOGGLED, true);
    toggled.data = Toggle{data()->network_id, selected};
    dispatch(toggled);
}

} // namespace game
