#pragma once

#include "friends/requests/FriendCell.h"

namespace game {

class Booster;

/// What the invite dialog sends. The game itself only ever sends invitations.
struct InviteMode {
    /// The dialog's kind of request.
    int kind() const;
    /// From the friends panel only those who play get coins.
    int kindFor(const std::string& friendId) const;
    /// How many friends can get the gift; none when there is no limit.
    std::optional<int> giftsLeft() const;

    bool isFromLeftFriendPanel = false;
    Booster* gift = nullptr; ///< of the catalog
};

/// A friend who can be invited, with the whole name as a tooltip. Only on Facebook can they be ticked.
class PopupInviteFriendsItem : public FriendCell {
public:
    /// Bubbles up after a tap; its data is a Toggle.
    static constexpr const char* TOGGLED = "friendToggled";
    struct Toggle {
        std::string id;
        bool selected;
    };

    explicit PopupInviteFriendsItem(InviteMode mode);

    double h() const override;

    /// Whether they have accepted an invitation. The network may still list them with those who do not play.
    static bool hasJoined(const SocApiUser* user);
    static bool isFriendAllowedForRequest(const SocApiUser* user, int kind, const InviteMode& mode = {});

private:
    void onConstructComplete() override;
    void showItem() override;
    bool mayBeAsked() const override;
    void onRefused() override;
    void onTap() override;

    InviteMode _mode;
};

} // namespace game
