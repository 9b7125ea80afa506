#include "friends/login/PopupFBLogin.h"

#include "core/util/Texts.h"
#include "engine/formats/Unicode.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/Prompts.h"
#include "state/CurrentNetwork.h"
#include "ui/controls/ConnectButton.h"

namespace game {

PopupFBLogin::PopupFBLogin() : KitDialog({.pack = DialogPacks::WHEELS, .node = oriented("PopupFBLogin")}) {}

void PopupFBLogin::onConstructComplete() {
    button("BtnCloseViolet", [this] { onCloseCallback(); });
    connectButton("BtnLogin", "connect_btn");

    std::vector<std::string> points;
    for (const char* token : {"connect_fb_2", "connect_fb_3", "connect_fb_4", "connect_fb_5"})
        points.push_back("- " + LangManager::get(token));
    const std::pair<const char*, std::string> texts[] = {{"tfTitle", upper(LangManager::get("connect_fb_1"))},
                                                         {"tfBonusCoins", concat("+", ConnectButton::BONUS_COINS)},
                                                         {"txt", join(points, "\r\r")}};
    for (const auto& [name, text] : texts)
        if (findNode(name))
            setText(name, text)->setAutoScale(true);
    KitDialog::onConstructComplete();
}

void PopupFBLogin::onShowComplete() {
    KitDialog::onShowComplete();
    LoginOffer::markShownToday();
}

void PopupFBLogin::onSocClickHandler() {
    playClick();
    // The offer may have waited in its queue through a login, and the same call would then log out.
    if (CurrentNetwork::isNO()) // no owner: the dialog is gone when the login ends
        MobileNetworkingManager::connectToSocialWeb().then([] { DialogManager::clearQueue(); }, [] {});
    hide();
}

} // namespace game
