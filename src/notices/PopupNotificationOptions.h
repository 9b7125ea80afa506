#pragma once

#include "device/notifications/LocalPushManager.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// A check box for each kind of reminder. Every change is stored at once, and a kind that was never set is off.
class PopupNotificationOptions : public DialogOf<NotificationOptionsData, KitDialog> {
public:
    PopupNotificationOptions();

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void fillRow(const std::string& block, const LocalPushManager::Kind& kind);
    void onCheckBoxChanged(const std::string& key, bool selected);
};

} // namespace game
