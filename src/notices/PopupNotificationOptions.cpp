#include "notices/PopupNotificationOptions.h"

#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "player/User.h"
#include "ui/controls/CheckBox.h"

namespace game {

namespace {

constexpr size_t MAX_ROWS = 20;

} // namespace

PopupNotificationOptions::PopupNotificationOptions()
    : DialogOf({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupNotificationOptions"}) {}

std::string PopupNotificationOptions::statName() const {
    return Stat::FROM_POPUP_NOTIFICATION_OPTIONS;
}

void PopupNotificationOptions::onConstructComplete() {
    setToken("tfTitle", "notif_dialog");
    closeButton();
    for (size_t row = 1; row <= MAX_ROWS; ++row) {
        const std::string block = concat("BlockNotifications_", row);
        if (!findNode(block))
            break;
        if (row > LocalPushManager::LOCAL_PUSH_DATA.size()) {
            showNode(block, false);
            continue;
        }
        Log::add(concat("[PopupNotificationOptions]::onConstructComplete - i=", row));
        fillRow(block, LocalPushManager::LOCAL_PUSH_DATA[row - 1]);
    }
    DialogOf::onConstructComplete();
}

void PopupNotificationOptions::fillRow(const std::string& block, const LocalPushManager::Kind& kind) {
    setToken(block + ".tfDescr", kind.token);
    if (!LocalPushManager::pushSettings().has(kind.key))
        LocalPushManager::setSettings(Value::object({{kind.key, false}}));

    const auto box = make<CheckBox>(&node(block + ".CheckBox"), assetManager()->getTexture("CheckBox"),
                                    assetManager()->getTexture("CheckBox_002"));
    box->setSelected(LocalPushManager::pushSettings()[kind.key].truthy());
    box->on(UIControlEvent::BUTTON_CLICKED, this,
            [this, box = box.get(), key = kind.key] { onCheckBoxChanged(key, box->isSelected()); });
}

void PopupNotificationOptions::onCheckBoxChanged(const std::string& key, bool selected) {
    Log::add("[PopupNotificationOptions]::onCheckBoxChanged - key=" + key);
    Value changes = Value::object({{key, selected}});
    if (selected && data().dialog)
        changes.set(LocalPushManager::KEY_DIALOG, data().dialog.toString());
    LocalPushManager::setSettings(changes);
    Stat::uiInteraction(concat(statName(), "_", player().mirel_level()),
                        selected ? Stat::INTERACTIVE_ACTION_SELECT : Stat::INTERACTIVE_ACTION_UNSELECT,
                        Stat::INTERACTIVE_TYPE_CHECK_BOX, key);
}

} // namespace game
