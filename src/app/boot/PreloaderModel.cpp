#include "app/boot/PreloaderModel.h"

#include "app/boot/Preloader.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "shell/Display.h"
#include "state/AppState.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

namespace game {
namespace {

using Part = PreloaderItemType;

void readInstallation() {
    const Value uid = CachedSharedManager::getSetting(SharedManager::KEY_UINFO, SharedManager::UID);
    Log::add("[PreloaderModel]::init - uid =", uid);
    appState().isInstall = uid.isNone();

    double& firstStart = appState().firstStartApp;
    firstStart = CachedSharedManager::getSetting(SharedManager::KEY_UINFO, SharedManager::INSTALL_TIME).toNumber();
    if (firstStart != 0)
        return;
    firstStart = wallMs() / 1000 + zoneOffsetMin() * 60;
    CachedSharedManager::setSetting(SharedManager::KEY_UINFO, SharedManager::INSTALL_TIME, firstStart);
}

} // namespace

void PreloaderModel::init() {
    // Without the download, and with the loader's own 1, these make exactly 100: a silent part stops the start.
    Preloader::getInterface()->registerLoadParts({{Part::LOAD_ASSETS_ZIP, {98}},
                                                  {Part::ASSETS, {88}},
                                                  {Part::NETWORK_OK, {1}},
                                                  {Part::SOCIAL_API_INIT, {3}},
                                                  {Part::AUTH_OK, {3}},
                                                  {Part::INIT_USER, {4}}});
    readInstallation();
}

void PreloaderModel::setText(const std::string& text) {
    Preloader::getInterface()->setText(text);
}

void PreloaderModel::updateComplete() {
    Preloader::getInterface()->registerLoadParts({{Part::LOAD_ASSETS_ZIP, {0}}});
    setText("Load game");
}

void PreloaderModel::onHidePreloader() {
    Preloader::getInterface()->dispose();
    engine().root()->setTouchable(true);
    Display::switchScreen(MIRELWORLD_SCREEN);
    DimensionManager::startDeviceOrientationChecker();
    DimensionManager::enableRotation();
}

} // namespace game
