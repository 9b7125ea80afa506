#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/FriendsDialog.h"

namespace game {

class SocApiUser;

/// The player on a pedestal, above two friends whose records this game has beaten.
class PopupBeatRecord : public DialogOf<BeatRecordData, FriendsDialog> {
public:
    PopupBeatRecord();

    std::string statName() const override;

private:
    int levelId() override { return data().level; }
    void onConstructComplete() override;
    void onShowComplete() override;
    void fillPedestal();
    /// `place` is 1 to 3.
    void setUserToPlace(int place, const SocApiUser* user, int points, bool isVip);
    void onClose() override;
    void share();

    Ref<Button> _share;
};

} // namespace game
