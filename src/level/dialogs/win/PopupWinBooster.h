#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Presents a booster that the player's level has just unlocked; of several only the first.
class PopupWinBooster : public DialogOf<WinBoosterData, KitDialog> {
public:
    PopupWinBooster();
    ~PopupWinBooster() override;

private:
    void onData() override;
    void onConstructComplete() override;
    void onShowComplete() override;
    void share();
    /// The item's "name" or "hint", in the player's language.
    std::string itemText(std::string_view kind) const;

    Ref<const Booster> _item;
};

} // namespace game
