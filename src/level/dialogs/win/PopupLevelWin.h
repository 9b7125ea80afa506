#pragma once

#include "level/dialogs/win/StarWinDialog.h"

namespace game {

/// The end of a won level of either world that has no boss. After it come a new booster, a friend who was left behind
/// and the question about reminders; or, once, the map's tutorial.
class PopupLevelWin : public StarWinDialog {
public:
    PopupLevelWin();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void share();
    void followUp() override;
};

} // namespace game
