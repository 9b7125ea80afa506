#include "app/boot/PreloaderView.h"

#include "app/boot/MenuPanel.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "device/SleepLocks.h"
#include "engine/display/Stage.h"
#include "engine/time/Clock.h"
#include "shell/Display.h"
#include "state/AppState.h"

namespace game {
namespace {

constexpr const char* NAME = "[PreloaderView]";
constexpr double LINGER_MS = 200;

MenuPanel* menuPanel() {
    return dynamic_cast<MenuPanel*>(Display::menuPanel());
}

} // namespace

void PreloaderView::init() {
    Log::add(concat(NAME, "::init"));
    holdSelf(true); // it outlasts the loader
    appState().isLoading = true;
    SleepLocks::disableSleep(NAME);
    DimensionManager::init();
    stage().on(Preloader::VIEW_ADDED_MOBILE, this, &PreloaderView::onViewAdded);
}

void PreloaderView::setPercent(double percent) {
    if (MenuPanel* panel = menuPanel())
        panel->setPercent(percent);
    if (percent == 100)
        after(
            LINGER_MS, [this] { complete(); }, this);
}

void PreloaderView::setText(const std::string& text) {
    if (MenuPanel* panel = menuPanel())
        panel->setText(text);
}

void PreloaderView::onViewAdded() {
    stage().off(Preloader::VIEW_ADDED_MOBILE, this, &PreloaderView::onViewAdded);
    setPercent(0);
    setText("Load game");
}

void PreloaderView::complete() {
    emit(COMPLETE);
    after(
        LINGER_MS, [this] { endLoading(); }, this);
}

void PreloaderView::endLoading() {
    appState().isLoading = false;
    SleepLocks::enableSleep(NAME);
    holdSelf(false);
}

} // namespace game
