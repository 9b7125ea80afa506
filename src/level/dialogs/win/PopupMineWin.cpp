#include "level/dialogs/win/PopupMineWin.h"

#include "analytics/Stat.h"
#include "core/screen/DimensionManager.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"

namespace game {

namespace {

constexpr int SHARE_PICTURE = 1;

} // namespace

PopupMineWin::PopupMineWin() : StarWinDialog({.pack = DialogPacks::MINE, .node = oriented("PopupMineWin")}) {}

std::string PopupMineWin::statName() const {
    return Stat::FROM_POPUP_MINE_WIN;
}

void PopupMineWin::onConstructComplete() {
    plainShareButton(inGroup("BtnTell"), [this] { share(); });
    StarWinDialog::onConstructComplete();
}

// The friends panel may lie to one side; it is the result that stands in the middle.
void PopupMineWin::onResized() {
    StarWinDialog::onResized();
    setX((DimensionManager::W() - node(group()).width() * scale()) / 2);
    isResized = true;
}

void PopupMineWin::share() {
    if (!OxaSocApi::isNO())
        return post(FBAction::COMPLETE_A_MINELEVEL, SHARE_PICTURE);
    MobileNetworkingManager::connectToSocialWeb().then([this](const std::string&) { onChangedHandler(); },
                                                       [this](const std::string&) { enableBtnDialog(true); }, this);
}

} // namespace game
