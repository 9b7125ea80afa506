#include "ui/controls/ConnectButton.h"

#include "state/SharedManager.h"
#include "ui/view/GUIHelper.h"

namespace game {

ConnectButton::ConnectButton(DisplayObject* container, ClickCallback callback)
    : LabelButton(container, std::move(callback)) {}

void ConnectButton::initialize() {
    LabelButton::initialize();
    updateStateButton();
}

void ConnectButton::updateStateButton() {
    const bool bonusWaits =
        SharedManager::getOrSetSettingByDefaultVal(SharedManager::KEY_COOKIES, FR_CN_FB_NAME, true).truthy();
    GUIHelper::toggleChildByPath(bonusWaits, "IconCoin", container());
    GUIHelper::toggleChildByPath(bonusWaits, "tfBonusCoins", container());
    if (bonusWaits)
        GUIHelper::setText("+" + std::to_string(BONUS_COINS), "tfBonusCoins", container());
}

} // namespace game
