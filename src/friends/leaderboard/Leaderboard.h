#pragma once

#include "social/friends/FriendData.h"
#include "ui/view/GUIPart.h"

#include <functional>

namespace game {

class Button;
class List;

/// A tall panel of the friends' scores on one level, with page buttons. It reads FriendsAppList, which no login fills;
/// the dialogs show LeaderboardMobile.
class Leaderboard : public GUIPart {
public:
    static constexpr int FRIENDS_COUNT_ON_PAGE = 6;
    static constexpr int FRIENDS_COUNT_ON_PAGE_FB = 5; ///< the invite button takes the place of a row

    /// On the panel, when the invitation of its featured friend has come to nothing.
    static constexpr const char* INVITE_READY = "inviteReady";

    /// `levelScore` is the player's, before it is multiplied.
    Leaderboard(int levelNumber, int levelScore);
    ~Leaderboard() override;

    /// Fills the list unless it has rows already, or the server has not told of the level yet.
    void update();
    /// Features a friend when none is yet, and invites them; when that comes to nothing, another one is featured.
    void inviteFeaturedFriend();

    /// The player, with any points, and the first 50 friends: the best first, equal ones from Z to A.
    std::vector<FriendData> rows() const;

    std::function<void()> callBackInviteFriends; ///< after the invite dialog was asked for

private:
    void onConstructComplete() override;
    void makeList();
    void makeInviteButton();
    Ref<Button> makePageButton(std::string_view path, bool forward);
    void updatePageButtons();
    void featureAnotherFriend();

    int _levelNumber;
    int _levelScore;
    Ref<List> _list;
    Ref<Button> _up;
    Ref<Button> _down;
    Ref<SocApiUser> _featured;
};

} // namespace game
