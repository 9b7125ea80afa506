#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/FriendsDialog.h"

namespace game {

/// What the dialogs after a won level share: its number, a headline, the points, and the dialogs that follow. Those are
/// asked for while this one slides out, so they wait in the queue, and the map waits for them.
class WinDialog : public DialogOf<LevelWinData, FriendsDialog> {
public:
    /// Not while it slides: a login that ends then must not bring all that follows a second time.
    void hide() final;

protected:
    /// `group` is the node that holds all but the friends panel.
    WinDialog(Setup setup, std::string group);

    int levelId() final { return data().level; }
    /// As the player knows the level.
    int shownNumber();
    /// The path of a node of the group.
    std::string inGroup(std::string_view name) const { return concat(_group, ".", name); }
    const std::string& group() const { return _group; }

    /// The texts and the close button.
    void showResult(std::string_view headlineToken, int points);

    void onShowComplete() override;
    void onHide() override;
    /// Once for a win: when the dialog closes, and is not just away to invite friends.
    virtual void followUp() = 0;
    /// The overtaken friend or the beaten record, if one is due.
    void showFriendFollowUp();

private:
    std::string _group;
};

} // namespace game
