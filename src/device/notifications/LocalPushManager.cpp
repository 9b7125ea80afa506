#include "device/notifications/LocalPushManager.h"

#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/util/Utils.h"
#include "device/notifications/CoreMobileManager.h"
#include "engine/base/RunState.h"
#include "engine/services/Notifications.h"
#include "engine/services/Services.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "state/AppState.h"
#include "state/SharedManager.h"

#include <optional>

namespace game {
namespace {

constexpr const char* DISABLED = "disableLocalNotifications";

struct Pushes : Object {
    void onNotification(Event& event) {
        const auto* notification = event.dataAs<Notification>();
        Log::i("[LocalPushManager]", "Notification", event.type, notification ? notification->id : 0,
               "seconds since start", (wallMs() - startedAtMs.value_or(wallMs())) / 1000);
    }

    void storeSoon() {
        if (pending(storeTimer))
            return;
        storeTimer = after(
            0, [this] { store(); }, this);
        app().on(App::EXITING, this, &Pushes::store); // there may be no next turn
    }

    void store() {
        cancel(storeTimer);
        app().off(App::EXITING, this, &Pushes::store);
        SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::PUSH_SETTINGS, settings);
    }

    std::optional<double> startedAtMs;
    bool tried = false;
    bool initialized = false;
    Value settings; ///< undefined until they are read
    int storeTimer = 0;
};

Pushes& pushes() {
    return runState<Pushes>();
}

CoreMobileManager::Allowed allowedKinds() {
    if (!LocalPushManager::choosesByKind())
        return {};
    const Value settings = LocalPushManager::pushSettings();
    return {.lives = settings[LocalPushManager::KEY_PUSH_LIFE].truthy(),
            .others = settings[LocalPushManager::KEY_PUSH_OTHER].truthy()};
}

} // namespace

void LocalPushManager::initTimeStartGame() {
    if (pushes().startedAtMs)
        return Log::w("[LocalPushManager]", "Start Time Is Set Already");
    pushes().startedAtMs = wallMs();
}

void LocalPushManager::init() {
    if (std::exchange(pushes().tried, true))
        return;
    Notifications& notifications = services().notifications();
    if (!notifications.supported())
        return Log::i("[LocalPushManager]", "Notifications Are Not Supported");

    for (const auto type : {Notifications::RECEIVED, Notifications::RESUMED})
        notifications.on(type, &pushes(), &Pushes::onNotification);
    NetworkChecker::setReachability(isNetworkReachable);
    pushes().initialized = true;
}

bool LocalPushManager::initialized() {
    return pushes().initialized;
}

bool LocalPushManager::isNetworkReachable() {
    return services().device().reachable;
}

void LocalPushManager::initAFKLocalPushes() {
    // Without the texts a reminder would show its token.
    if (!initialized() || !appState().langReady)
        return;
    cancelAFKLocalPushes();
    // Those who choose by kind have no button for the one switch.
    if (choosesByKind() || pushEnabled())
        CoreMobileManager::initAFKLocalPushes(allowedKinds());
}

void LocalPushManager::cancelAFKLocalPushes() {
    if (initialized())
        services().notifications().cancelAll();
}

bool LocalPushManager::pushEnabled() {
    return !SharedManager::getSetting(SharedManager::KEY_COOKIES, DISABLED).truthy();
}

void LocalPushManager::setPushEnabled(bool enabled) {
    SharedManager::setSetting(SharedManager::KEY_COOKIES, DISABLED, !enabled);
    if (!enabled)
        cancelAFKLocalPushes();
}

bool LocalPushManager::choosesByKind() {
    return player().hasABtest({MARKER_A, MARKER_B});
}

Value LocalPushManager::pushSettings() {
    Value& settings = pushes().settings;
    if (settings.isUndefined()) {
        const Value stored = SharedManager::getOrSetSettingByDefaultVal(SharedManager::KEY_COOKIES,
                                                                        SharedManager::PUSH_SETTINGS, Value::object());
        settings = stored.isObject() ? stored : Value::object();
    }
    return settings;
}

void LocalPushManager::setSettings(const Value& changes) {
    Utils::extend(pushSettings(), {changes});
    pushes().storeSoon();
}

} // namespace game
