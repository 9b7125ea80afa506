#include "maps/common/AutoStart.h"

#include "engine/input/TouchEvent.h"
#include "engine/time/Clock.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/windows/StartWindowsManager.h"
#include "ui/root/Root3d.h"

namespace game {

void AutoStart::start(std::function<void()> onExpiry) {
    if (pending(_timer))
        return;
    const auto expire = [this, onExpiry = std::move(onExpiry)] {
        cancel();
        // The level is that of the login's save, which the player may not keep.
        if (!MobileNetworkingManager::isSwitching() && !StartWindowsManager::instance().isPopupActive)
            onExpiry();
    };
    _timer = after(DELAY_MS, expire, this);
    Root3d::instance().on(TouchEvent::TOUCH, this, &AutoStart::onRootTouch);
}

void AutoStart::cancel() {
    eng::cancel(_timer);
    Root3d::instance().off(TouchEvent::TOUCH, this, &AutoStart::onRootTouch);
}

void AutoStart::onRootTouch(TouchEvent& event) {
    if (event.touch(&Root3d::instance(), TouchPhase::Began))
        cancel();
}

} // namespace game
