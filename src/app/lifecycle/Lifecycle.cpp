#include "app/lifecycle/Lifecycle.h"

#include "analytics/Stat.h"
#include "core/events/BodyEvent.h"
#include "core/log/HelpFunctions.h"
#include "core/log/Log.h"
#include "core/log/Secrets.h"
#include "core/net/NetworkChecker.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "device/InAppPurchaseManger.h"
#include "device/SleepLocks.h"
#include "device/VideoOfferManager.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/formats/Json.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "match3/turn/FruitGame.h"
#include "player/actions/SaleManager.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/ConnectionState.h"
#include "shell/Display.h"
#include "state/AppState.h"
#include "state/CachedSharedManager.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"

namespace game {
namespace {

void logStep(const char* step) {
    Log::i(concat("[Main]", step), "isLoading:", appState().isLoading);
}

void writeProgress() {
    Saves::writeAllSaves();
    CachedSharedManager::forceFlushShared();
    GLOBAL_DISPATCHER().dispatch(BodyEvent(BodyEvent::SAVE_PROGRESS));
}

void pauseLevel() {
    FruitGame* game = FruitGame::instance();
    if (!screenState().isGame() || !game)
        return;
    game->pause();
    if (GameScreenFace* screen = Display::screenGame())
        screen->onDeactivate();
}

void stopEverything() {
    app().keepAwake(false);
    appState().deactivated = true;
    LocalPushManager::initAFKLocalPushes();
    NetworkChecker::setEnabled(false);
    engine().stop();
    SoundManager::pause(true);
    pauseLevel();
    Stat::sessionEnd();
}

void wakeUp() {
    LocalPushManager::cancelAFKLocalPushes();
    NetworkChecker::setEnabled(true);
    appState().deactivated = false;
}

void resume() {
    engine().start();
    SoundManager::pause(VideoOfferManager::isShowing());
    InAppPurchaseManger::restoreTransactions();
    Stat::sessionStart();
    SaleManager::instance().emit(SaleManager::ACTIVATE);
    if (connectionState().AuthSocReady && CurrentNetwork::isNO())
        Connection::sendSaveToMobServer(false, "", Connection::MOBILE_METHOD_GET_TIME);
}

void attempt(int number, void (*step)()) {
    try {
        step();
    } catch (const std::exception& error) {
        Log::e(concat("[Main]::onActivate - ERROR TRY #", number, ": "), error, HelpFunctions::getStackTrace(&error));
    }
}

void keepAttribution(const std::string& link) {
    try {
        const Value parameters = Utils::parseURLParams(link);
        Log::i("[Main]", "Invoke Params Received", writeJson(parameters, Secrets::hideField));
        Stat::invokeParams(parameters);
    } catch (const Error&) {
        Log::w("[Main]", "Invoke Params Unreadable");
    }
}

} // namespace

void Lifecycle::made() {
    app().on(App::INVOKE, this, &Lifecycle::onInvoke);
    app().on(App::DEACTIVATE, this, &Lifecycle::onDeactivate);
    app().on(App::ACTIVATE, this, &Lifecycle::onActivate);
    // Also in the middle of the start, which a trip to the background leaves alone.
    app().on(App::EXITING, this, [] { writeProgress(); });
    if (app().inBackground())
        onDeactivate(); // the window was opened minimised, before anybody listened
}

void Lifecycle::onInvoke(Event& event) {
    const Invocation& launch = *event.dataAs<Invocation>();
    std::vector<std::string> links = launch.arguments;
    std::erase_if(links, [](const std::string& argument) { return argument.starts_with("--"); });
    Value logged = Value::list();
    for (const std::string& link : links)
        logged.push(Secrets::hideInText(Secrets::pathOf(link)));
    Log::i("[Main]", "App Launched With Params", writeJson(logged), "Reason", launch.reason);

    if (!links.empty())
        keepAttribution(links.front());
    if (launch.fromNotification)
        return Log::i("[Main]", "App Launched From Notification");
    if (links.empty())
        return;
    connectionState().invokeArguments = links.front();
    if (std::exchange(connectionState().isSendAdLinkDataComplete, false))
        Connection::sendAdLinkData();
}

void Lifecycle::onDeactivate() {
    logStep("::onDeactivate - Start");
    cancel(_deactivateTimer);
    if (appState().isLoading) {
        app().keepAwake(true);
        _deactivateTimer = after(
            DEACTIVATE_RETRY_MS, [this] { onDeactivate(); }, this);
    } else {
        guarded(stopEverything); // whatever fails there, the saves are written
        writeProgress();
    }
    logStep("::onDeactivate - End");
}

void Lifecycle::onActivate() {
    logStep("::onActivate - Start");
    cancel(_deactivateTimer);
    SleepLocks::updateSleepMode();
    if (!appState().isLoading) {
        attempt(1, wakeUp);
        attempt(2, resume);
    }
    logStep("::onActivate - End");
}

} // namespace game
