#pragma once

#include "level/dialogs/win/WinDialog.h"
#include "social/posts/FBAction.h"
#include "widgets/level/StarRow.h"

namespace game {

/// After a level without a boss: the music pauses for a fanfare, and the best stars ever won on it light up.
class StarWinDialog : public WinDialog {
protected:
    explicit StarWinDialog(Setup setup);

    /// An override makes the share button, and calls this last.
    void onConstructComplete() override;
    void onShowComplete() override;
    void onClose() override;
    void onHide() override;

    /// Tells Facebook of the level and its stars, and then hides.
    void post(const FBAction& action, int picture);

private:
    StarRow _stars;
    int _starCount = 0;
};

} // namespace game
