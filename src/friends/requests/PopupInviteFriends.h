#pragma once

#include "friends/requests/FriendPicker.h"
#include "friends/requests/PopupInviteFriendsItem.h"
#include "ui/dialogs/requests/FriendDialogs.h"

namespace game {

/// Invites the friends who do not play; all who may be asked are ticked at first. It closes when the invitations have
/// gone out, and stays when they have not. The dialog whose friends panel led here waits behind it.
class PopupInviteFriends : public DialogOf<InviteFriendsData, FriendPicker> {
public:
    // On the dialog, when the requests have gone out.
    static constexpr const char* GIFT_ALL_SUCCESS_EVENT = "InviteAllFriendsSuccesLeft"; ///< from the friends panel
    static constexpr const char* INVITE_ALL_SUCCESS_EVENT = "InviteAllFriendsSuccesRight";

private:
    void onConstructComplete() override;
    void showTexts();
    void makeGrid();
    void queueOpener();
    void onClose() override;
    void onHide() override;
    void onDispose() override;

    void selectAll() override;
    void select(const FriendsManager::List& friends) const;
    void onSelectionChange() override;

    void send() override;
    void sendTo(const std::vector<std::string>& ids, int kind);

    InviteMode _mode;
};

} // namespace game
