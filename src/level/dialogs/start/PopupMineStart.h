#pragma once

#include "level/dialogs/PopupLevelStart.h"

namespace game {

/// The start dialog of a mine's level without a boss. It leaves the dialogs that wait alone, and does not come back
/// after an invitation.
class PopupMineStart : public PopupLevelStart {
public:
    PopupMineStart();

private:
    void arrange(Sprite& body, const LevelParams& level) override;
    void onResized() override;
    void startLevel(int level) override;
};

} // namespace game
