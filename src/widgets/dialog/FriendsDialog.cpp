#include "widgets/dialog/FriendsDialog.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/screen/DimensionManager.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "ui/controls/ConnectButton.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/view/GUIPart.h"
#include "widgets/friends/LeaderboardMobile.h"

namespace game {

namespace {

constexpr const char* PLACE = "ContainerFriendPanel";
constexpr const char* PANEL = "FriendPanel";

std::string inPanel(std::string_view path) {
    return std::string(PLACE) + "." + PANEL + "." + std::string(path);
}

} // namespace

FriendsDialog::FriendsDialog(Setup setup) : FriendsDialog(std::move(setup), {}) {}

FriendsDialog::FriendsDialog(Setup setup, Ways ways) : KitDialog(std::move(setup)), _ways(ways) {}

FriendsDialog::~FriendsDialog() = default;

void FriendsDialog::dispose() {
    dropPanel();
    KitDialog::dispose();
}

// Building

void FriendsDialog::onConstructComplete() {
    showPanel();
    KitDialog::onConstructComplete();
}

/// Made anew for each login.
void FriendsDialog::showPanel() {
    if (_alone || !findNode(PLACE))
        return;
    dropPanel();
    try {
        _friendPanel = make<GUIPart>(TesselAtlas::COMMON_ATLAS_NAME, oriented("FriendPanels.PanelFriendsPopup"));
    } catch (const std::exception& error) {
        Log::e("[TesselBaseDialog]::onLoadComplete - FriendsPanel", error);
    }
    if (!_friendPanel || !_friendPanel->isBuilt())
        return;
    _friendPanel->setName(PANEL);
    sprite(PLACE).add(_friendPanel);
    _friendPanel->setToken("tfTitle", "top_player_text");
    CurrentNetwork::isNO() || !NetworkChecker::getNetworkAvailable() ? showLogin() : showScores();
}

void FriendsDialog::dropPanel() {
    discard(_leaderboard);
    discard(_friendPanel);
}

void FriendsDialog::onResized() {
    KitDialog::onResized();
    if (!_alone)
        return;
    showNode(PLACE, false);
    setY((DimensionManager::H() - _alone->height() * scale()) / 2);
}

void FriendsDialog::showLogin() {
    _friendPanel->hideNodes({"PanelSocial", "tfTitle", "BtnInviteGreen", "BtnInviteOrange"});
    _friendPanel->showNode("PanelEnterSocial");
    _friendPanel->setToken("PanelEnterSocial.txt", "connect_text");
    lockable(connectButton(inPanel("PanelEnterSocial.BtnEnterBlue"), "connect_btn"));
}

void FriendsDialog::showScores() {
    _friendPanel->hideNodes({"PanelEnterSocial", "BtnInviteOrange"});
    lockable(button(inPanel("BtnInviteGreen"), [this] { invite(); }));
    if (levelId() == 0) {
        Log::add("::panelSocialConstruct -", "Error NOT shortLevelData.id");
        throw Error("A friends panel needs a level");
    }
    Log::add("::panelSocialConstruct -", levelId());
    _leaderboard = make<LeaderboardMobile>(_friendPanel->sprite("PanelSocial"), 0, levelId(),
                                           _friendPanel->findNode("ContainerTouchArea"));
}

// Its buttons

void FriendsDialog::invite() {
    Log::i(LOG_CH, "Invite Friends Click");
    if (!NetworkChecker::getNetworkAvailable(true))
        return;
    enableBtnDialog(false);
    if (!_ways.returnsAfterInvite) {
        DialogManager::showDialog(Dialogs::PopupInviteFriends, {.makeFirst = true});
        return hide();
    }
    if (request().data)
        request().data->quiet = true;
    detourTo(Dialogs::PopupInviteFriends({.opener = request()}), {.makeFirst = true});
}

void FriendsDialog::onChangedHandler() {
    if (!_ways.loginLeavesLevel)
        return KitDialog::onChangedHandler();
    Log::i("[TesselBaseDialog]::onChangedHandler - Dialog Loss");
    screenState().needShowMainScreen = true;
    onCloseCallback();
}

} // namespace game
