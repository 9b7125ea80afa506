#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// No shuffle could give the board a move, and the level is reported as lost: play it again for a life, or close, which
/// leads to the loss dialog.
class PopupNoMoves : public DialogOf<NoMovesData, KitDialog> {
public:
    PopupNoMoves();

protected:
    virtual bool showsBoss() { return data().type == "boss"; }
    virtual void onRestartCallback();

private:
    void onConstructComplete() override;
    void onClose() override;
};

/// The same on a boss level.
class PopupNoMovesBoss : public PopupNoMoves {
private:
    bool showsBoss() override { return true; }
    void onRestartCallback() override;
};

} // namespace game
