#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

class GUIPart;
class LeaderboardMobile;

/// A dialog about one level, with the friends panel in its node "ContainerFriendPanel": the friends' scores and an
/// invite button, or, without a network or the internet, a button to log in. PopupLevelStart is the example.
class FriendsDialog : public KitDialog {
public:
    /// Where the panel's buttons lead.
    struct Ways {
        bool returnsAfterInvite = true; ///< a mine's start dialog does not
        bool loginLeavesLevel = false;  ///< over a lost level: the login ends as onClose() does, on the main map
    };

    explicit FriendsDialog(Setup setup);
    FriendsDialog(Setup setup, Ways ways);
    ~FriendsDialog() override;

    void dispose() override;

protected:
    /// Whose scores the panel shows.
    virtual int levelId() = 0;

    /// Before the base's onConstructComplete(), when the map tutorial is due: there is no panel, and the node at `path`
    /// stands in the middle of the screen.
    void leaveOutPanel(std::string_view path) { _alone = &node(path); }

    void onConstructComplete() override;
    void onResized() override;
    void onChangedHandler() override;
    void onLoginChanged() override { showPanel(); }

private:
    void showPanel();
    void dropPanel();
    void showLogin();
    void showScores();
    void invite();

    Ways _ways;
    Ref<GUIPart> _friendPanel;
    Ref<LeaderboardMobile> _leaderboard;
    Weak<DisplayObject> _alone;
};

} // namespace game
