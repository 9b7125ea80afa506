#include "ui/root/PopupConnection.h"

#include "core/events/ApplicationEvents.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

constexpr char SLIDE_CURVE[] = "easeInOutBack";

struct Toast {
    Ref<PopupConnection> underWay;
};

} // namespace

void PopupConnection::show(bool restored) {
    if (isShow())
        return;
    const auto toast = make<PopupConnection>(restored);
    runState<Toast>().underWay = toast;
    toast->on(ApplicationEvents::DIALOG_INIT_COMPLETE, toast, &PopupConnection::slideIn);
    toast->load();
}

PopupConnection* PopupConnection::instance() {
    return runState<Toast>().underWay;
}

PopupConnection::PopupConnection(bool restored)
    : TesselBaseDialog({.pack = DialogPacks::EXIT_GAME, .node = "PopupConnectionLost", .modal = false}),
      _connectionStatus(restored) {}

void PopupConnection::onConstructComplete() {
    setName("PopupConnection");
    setToken("txt", _connectionStatus ? "connection_restored" : "connection_lost");
    showNode("ImageConnectionRestored", _connectionStatus);
    showNode("ImageConnectionLost", !_connectionStatus);
    Log::add("[PopupConnection]::onConstructComplete");
    TesselBaseDialog::onConstructComplete();
}

void PopupConnection::onResized() {
    setScale(MobileDevicePropertiesUtil::iPhoneHD() ? DimensionManager::SCALE_FOR_IPHONE : 1);
    setY(height() / 2);
}

void PopupConnection::slideIn() {
    Root3d::instance().add(this);
    setX(-width());
    tween(this, SLIDE_TIME, SLIDE_CURVE)
        ->to("x", toInt32((DimensionManager::W() - width()) / 2))
        ->onDone([this] { call(HOLD_TIME, std::bind_front(&PopupConnection::slideOut, this), this); })
        ->owner(this);
}

void PopupConnection::slideOut() {
    tween(this, SLIDE_TIME, SLIDE_CURVE)
        ->to("x", DimensionManager::W() + width())
        ->onDone([this] { dispose(); })
        ->owner(this);
}

void PopupConnection::onDispose() {
    setSendDispatch(false);
    if (instance() == this)
        runState<Toast>().underWay = nullptr;
}

} // namespace game
