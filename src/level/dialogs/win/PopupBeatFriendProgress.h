#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

class SocApiUser;

/// The player has passed a friend on the map: both on a piece of road, the player ahead.
class PopupBeatFriendProgress : public DialogOf<BeatFriendProgressData, KitDialog> {
public:
    PopupBeatFriendProgress();

    std::string statName() const override;
    void hide() override;

private:
    void onConstructComplete() override;
    /// `group` is "AvaPlayer" or "AvaFriend"; `drop` puts the VIP mark that much below its corner.
    void showPerson(const std::string& group, const std::string& photo, bool isVip, double drop);
    void onClose() override { hide(); }
    void share();
    /// None when they are no friend any more.
    const SocApiUser* overtaken();
    int shownNumber();

    Ref<Button> _share;
};

} // namespace game
