#pragma once

#include "ui/dialogs/DialogRequest.h"

#include <string>

namespace game {

struct UpdateData {
    std::string url; ///< of the store's page
};

struct NotificationOptionsData {
    DialogId dialog; ///< the prompt that led here; none from the settings
};

namespace Dialogs {
inline constexpr DialogKey<> PopupExit{"PopupExit"};
inline constexpr DialogKey<UpdateData> PopupUpdate{"PopupUpdate"};
inline constexpr DialogKey<> PopupRateApp{"PopupRateApp"};
inline constexpr DialogKey<> PopupNotification{"PopupNotification"};
inline constexpr DialogKey<NotificationOptionsData> PopupNotificationOptions{"PopupNotificationOptions"};
} // namespace Dialogs

} // namespace game
