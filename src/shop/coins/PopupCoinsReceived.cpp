#include "shop/coins/PopupCoinsReceived.h"

#include "core/log/Log.h"

namespace game {

PopupCoinsReceived::PopupCoinsReceived() : DialogOf({.pack = DialogPacks::PREFAIL, .node = "PopupCoinsReceived"}) {}

void PopupCoinsReceived::onData() {
    Log::i("[PopupCoinsReceived]::setData - coins", data().coins);
}

void PopupCoinsReceived::onConstructComplete() {
    closeButton();
    labelButton(
        "ButtonAccept", LangManager::get("continue_btn"), [this] { onCloseCallback(); }, Click::Silent);
    setToken("tfTitle", "add_coins");
    setText("tfBuildDescr", concat("+", data().coins));
    DialogOf::onConstructComplete();
}

void PopupCoinsReceived::onClose() {
    playClick();
    hide();
}

} // namespace game
