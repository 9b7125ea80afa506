#pragma once

#include "social/friends/FriendsManager.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

class CheckBox;
class TileList;

/// What asking for lives and inviting share: one layout, with a grid of friends, a box that ticks them all and a button
/// that sends. Who is ticked is kept in UserIdSelector, and forgotten with the dialog. It closes when the player leaves
/// the network whose friends it lists.
class FriendPicker : public KitDialog {
public:
    FriendPicker();
    ~FriendPicker() override;

protected:
    /// Wires the buttons and the box, and lists the friends: those who have a lock of `lockKind` last. Where there are
    /// none, it says so.
    void buildFrame(std::string_view sendToken, std::string_view nobodyToken, FriendsManager::List friends,
                    int lockKind);
    /// Gives the friends to a grid that has its gaps but the vertical one.
    void fill(const Ref<TileList>& grid);
    void onLoginChanged() override { leave(); }
    void onDispose() override;

    /// The internet is there, and the button is disabled.
    virtual void send() = 0;
    virtual void selectAll() = 0;
    virtual void onSelectionChange() = 0;

    FriendsManager::List _friends;
    Ref<TileList> _grid;
    Ref<Button> _sendButton;
    Ref<CheckBox> _allBox;

private:
    void onSendClick();
};

} // namespace game
