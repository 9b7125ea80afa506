#include "notices/PopupNotification.h"

#include "core/log/Log.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {

PopupNotification::PopupNotification() : KitDialog({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupNotification"}) {}

void PopupNotification::onConstructComplete() {
    setToken("tfTitle", "switch_off_push_window");
    closeButton();
    labelButton(
        "BtnAccept", LangManager::get("force_update_button_ok"), [this] { onAccept(); }, Click::Silent);
    KitDialog::onConstructComplete();
}

void PopupNotification::onAccept() {
    Log::add("[PopupNotification]::onAccept");
    hide();
    DialogManager::showDialog(Dialogs::PopupNotificationOptions({.dialog = id()}));
}

} // namespace game
