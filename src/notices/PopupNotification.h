#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

/// Asks whether the player wants to choose their reminders, and leads to the options; NotificationPrompt knows when.
class PopupNotification : public KitDialog {
public:
    PopupNotification();

private:
    void onConstructComplete() override;
    void onAccept();
};

} // namespace game
