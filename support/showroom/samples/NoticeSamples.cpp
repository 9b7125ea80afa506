// The dialogs about the program itself.
#include "device/notifications/LocalPushManager.h"
#include "showroom/Sample.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {

Samples noticeSamples() {
    return {
        {Dialogs::PopupExit},
        {Dialogs::PopupUpdate({.url = "https://store.test/game"})},
        {Dialogs::PopupRateApp},
        {Dialogs::PopupNotification},
        {Dialogs::PopupNotificationOptions, "",
         [] {
             LocalPushManager::setSettings(Value::object({{LocalPushManager::KEY_PUSH_LIFE, true}}));
         }},
    };
}

} // namespace game
