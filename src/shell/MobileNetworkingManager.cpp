#include "shell/MobileNetworkingManager.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/Reason.h"
#include "device/GameService.h"
#include "engine/services/Ids.h"
#include "engine/services/Services.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "player/User.h"
#include "player/saves/Saves.h"
#include "server/ConnectionState.h"
#include "shell/Display.h"
#include "shell/login/FacebookLogin.h"
#include "shell/login/NetworkSwitch.h"
#include "shell/windows/StartWindows.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "social/mail/UserMail.h"
#include "state/AppState.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/NetworkEvent.h"
#include "state/SharedManager.h"
#include "ui/WebBrowser.h"
#include "ui/controls/ConnectButton.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using Options = MobileNetworkingManager::Options;

constexpr const char* LOAD_PART = "INIT_USER";
constexpr double ID_TIMEOUT = 10'000;
constexpr double SPINNER_LINGER_MS = 1000;
// The start waits for its connection no longer than this, and shows the time in so many steps.
constexpr double SOCIAL_CONNECT_MS = 20'000;
constexpr double LOCAL_CONNECT_MS = 10'000;
constexpr int PROGRESS_STEPS = 6;

Promise<std::string> inTime(const Promise<std::string>& lookUp) {
    const DeferredTimeout<std::string> limited(ID_TIMEOUT);
    lookUp.then([limited](const std::string& id) { limited.resolve(id); },
                [limited](const std::string& reason) { limited.reject(reason); });
    return limited.promise();
}

std::string bestLocalNetwork() {
    if (!identifiers().gs_uid.empty())
        return OxaSocApi::GAME_SERVICE;
    return identifiers().idfa.empty() ? OxaSocApi::NO : OxaSocApi::ADV;
}

/// A change of network as the player sees it, from the lock to the unlock. It may take two attempts: the network that
/// was asked for, and after its failure a local one.
class Networking : public Object {
public:
    // The start.
    void lookUp(const Promise<std::string>& answer, std::string Identifiers::*id);
    void connectWhenIdsAreKnown();

    void connectTo(const std::string& network, Options options);
    void goOffline(Options options);
    /// The server client gives up the social network.
    void leaveSocialNetwork();
    Promise<std::string> outcome();
    bool isSwitching() const { return _change.has_value(); }

private:
    struct Change {
        std::string from;
        int screen = NO_SCREEN; ///< on which it began
        Options options;
        bool wasAuthenticated = false;
        bool automatic = false; ///< the one of the start, before which no network was connected
        bool failed = false;
    };

    void connectAtStart();
    void begin(Options options);
    void attempt(const std::string& network);
    void attemptLocal();
    void onFailed(const NetworkSwitch::Failure& failure);
    void finish();
    void remember(const Change& change) const;
    void giveScreenBack(const Change& change, bool changed);

    std::optional<Change> _change;
    Ref<NetworkSwitch> _attempt;
    std::vector<Deferred<std::string>> _waiting;
    Ref<Timer> _progress;
    int _openLookUps = 0;
    bool _startIsDue = false;
    int _spinnerTimer = 0;
};

Networking& networking() {
    return runState<Networking>();
}

void Networking::lookUp(const Promise<std::string>& answer, std::string Identifiers::*id) {
    ++_openLookUps;
    const auto settle = [this] {
        if (--_openLookUps == 0 && std::exchange(_startIsDue, false))
            connectAtStart();
    };
    answer.then(
        [id, settle](const std::string& value) {
            identifiers().*id = value;
            settle();
        },
        settle, this);
}

void Networking::connectWhenIdsAreKnown() {
    _startIsDue = _openLookUps > 0;
    // Not inside the authentication's own event, which the next one would be taken for.
    if (!_startIsDue)
        after(
            0, [this] { connectAtStart(); }, this);
}

void Networking::connectAtStart() {
    // A game service that is silent today must not cost the player the progress made with it.
    if (identifiers().gs_uid.empty())
        identifiers().gs_uid =
            SharedManager::getSetting(Saves::PREFIX_SAVE_NAME + std::string(OxaSocApi::GAME_SERVICE), "gs_uid")
                .toText();
    const std::string last =
        SharedManager::getSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK).toText();
    const bool social = last == OxaSocApi::FBMOBILE;

    _progress = make<Timer>((social ? SOCIAL_CONNECT_MS : LOCAL_CONNECT_MS) / PROGRESS_STEPS, PROGRESS_STEPS);
    _progress->on(Timer::TIMER, this, [this] {
        if (appState().isLoading)
            appState().setLoadPartProgress(LOAD_PART, double(_progress->count()) / PROGRESS_STEPS);
    });
    _progress->start();

    begin({});
    _change->automatic = true;
    // A network that is new today takes over the save of the one that was played last.
    if (OxaSocApi::isLocal(last))
        OxaSocApi::setNetwork(last);
    if (social)
        attempt(OxaSocApi::FBMOBILE);
    else
        attemptLocal();
}

void Networking::connectTo(const std::string& network, Options options) {
    begin(options);
    attempt(network);
}

void Networking::goOffline(Options options) {
    if (options.isUserAction && OxaSocApi::isFb())
        FacebookLogin::logOut();
    begin(options);
    attemptLocal();
}

void Networking::leaveSocialNetwork() {
    if (_attempt)
        _attempt->fail({Reason::NETWORK_ERROR});
    else
        goOffline({});
}

void Networking::begin(Options options) {
    if (!_change)
        _change = Change{.from = OxaSocApi::network(),
                         .screen = screenState().screen,
                         .wasAuthenticated = connectionState().AuthSocReady};
    // What an earlier change has covered or locked, this one must give back.
    options.showLoader |= _change->options.showLoader;
    options.blockTouch |= _change->options.blockTouch;
    _change->options = options;
    _change->failed = false;
    connectionState().isUserConnection = options.isUserAction;
    if (options.showLoader) {
        cancel(_spinnerTimer);
        // Not behind black: the player sees the map until that of the new network is there.
        BackLoading::addSpinner(1.5, 0.1, MobileNetworkingManager::LOG_CH);
    }
    if (options.blockTouch)
        Root3d::instance().setTouchable(false);
}

void Networking::attempt(const std::string& network) {
    Log::i(MobileNetworkingManager::LOG_CH, "Connect To", network);
    if (_attempt)
        _attempt->dispose();
    const Ref<NetworkSwitch> attempt = _attempt = make<NetworkSwitch>(
        network, [this] { finish(); }, [this](const NetworkSwitch::Failure& failure) { onFailed(failure); });
    attempt->start(_change->options.isUserAction);
}

void Networking::attemptLocal() {
    FriendsManager::instance().reset();
    UserMail::clear();
    identifiers().cp_id.clear();
    attempt(bestLocalNetwork());
}

void Networking::onFailed(const NetworkSwitch::Failure& failure) {
    const Ref<NetworkSwitch> failed = _attempt;
    _change->failed = true;
    // A start that took long has shown the map of the save that is left now.
    if (_change->automatic && !appState().isLoading)
        _change->from = OxaSocApi::network();
    if (failure.showToast && !appState().isLoading)
        PopupConnection::show(false);
    if (!failed->hasLeftOldNetwork() && !_change->automatic && OxaSocApi::network() == _change->from) {
        connectionState().AuthSocReady = _change->wasAuthenticated;
        finish();
        return;
    }
    attemptLocal();
}

void Networking::finish() {
    const Change change = *std::exchange(_change, std::nullopt);
    _attempt = nullptr;
    const bool changed = OxaSocApi::network() != change.from;
    Log::i(MobileNetworkingManager::LOG_CH, "Network Switch Done", OxaSocApi::network());
    WebBrowser::close(false);
    connectionState().isUserConnection = false;
    remember(change);
    if (const Ref<Timer> progress = std::exchange(_progress, nullptr)) {
        progress->dispose();
        appState().setLoadPartProgress(LOAD_PART, 1);
    }
    giveScreenBack(change, changed);

    if (change.failed && !changed)
        EventManager::dispatch(Event(NetworkEvent::NETWORK_ERROR));
    EventManager::dispatch(
        Event(changed ? ApplicationEvents::SOCIAL_NETWORK_CHANGED : ApplicationEvents::SOCIAL_NETWORK_CHANGED_CANCEL));
    for (const Deferred<std::string>& waiting : std::exchange(_waiting, {})) {
        Log::i(MobileNetworkingManager::LOG_CH, "Network Changed", OxaSocApi::network());
        if (OxaSocApi::isNO())
            waiting.reject(Reason::CANCEL);
        else
            waiting.resolve(OxaSocApi::network());
    }
    // A map that stays greets whoever has it now, but not before a dialog that the login closes has cleared the queue.
    const auto greet = [] {
        const ScreenState& screen = screenState();
        if (screen.isMap() && !screen.changingScreen && !screen.isStranded)
            StartWindows::open();
    };
    after(0, greet, this);
}

void Networking::remember(const Change& change) const {
    if (OxaSocApi::isFb())
        SharedManager::setSetting(SharedManager::KEY_COOKIES, ConnectButton::FR_CN_FB_NAME, false);
    // Only the player gives a social network up; after a mere failure the next start tries it again.
    if (OxaSocApi::isFb() || (!change.failed && (change.automatic || change.options.isUserAction)))
        SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK,
                                  OxaSocApi::network());
}

void Networking::giveScreenBack(const Change& change, bool changed) {
    if (change.options.blockTouch)
        Root3d::instance().setTouchable(true);
    // Whoever has left a level meanwhile is on a map of whoever was there then, or still waits for it.
    const bool isForeignMap =
        change.options.isUserAction && screenState().isMap() && screenState().screen != change.screen;
    if (changed || isForeignMap) {
        screenState().lastLevelClicked = NO_LEVEL;
        screenState().oldLvl = player().level();
        screenState().needUpdatePoints = true;
        screenState().showMine = false;
        // The new player may be far from any portal of the first world. Mirel's map, if it follows, ends this again.
        screenState().isStranded = player().level() < Display::MIRELWORLD_LEVEL_OPEN;
    }
    if (isForeignMap || (changed && screenState().isMirelWorld())) {
        Display::switchScreen(screenState().screen);
        return;
    }
    if (changed && OxaSocApi::isNO() && Display::mainMap())
        Display::mainMap()->onLoggedOut();
    if (change.options.showLoader)
        _spinnerTimer = after(SPINNER_LINGER_MS, BackLoading::removeSpinner, this);
}

Promise<std::string> Networking::outcome() {
    return _waiting.emplace_back().promise();
}

} // namespace

void MobileNetworkingManager::initDeviceID() {
    networking().lookUp(inTime(services().ids().advertising()), &Identifiers::idfa);
    networking().lookUp(inTime(services().ids().device()), &Identifiers::deviceId);
}

void MobileNetworkingManager::init() {
    connectionState().goOffline = [] { networking().leaveSocialNetwork(); };
    networking().lookUp(GameService::instance().signIn(), &Identifiers::gs_uid);
}

void MobileNetworkingManager::initGameServiceNetwork() {
    networking().connectWhenIdsAreKnown();
}

Promise<std::string> MobileNetworkingManager::connectToSocialWeb() {
    constexpr Options BY_PLAYER{.showLoader = true, .blockTouch = true, .isUserAction = true};
    const Promise<std::string> outcome = networking().outcome();
    if (OxaSocApi::isNO()) {
        Log::add(LOG_CH, "Connect To Social Network Click", "Current Network", OxaSocApi::network());
        connectTo(OxaSocApi::FBMOBILE, BY_PLAYER);
    } else {
        Log::add(LOG_CH, "Disconnect From Social Network Click", OxaSocApi::network());
        goOffline(BY_PLAYER);
    }
    return outcome;
}

void MobileNetworkingManager::connectTo(const std::string& network, Options options) {
    networking().connectTo(network, options);
}

void MobileNetworkingManager::goOffline(Options options) {
    networking().goOffline(options);
}

bool MobileNetworkingManager::isSwitching() {
    return networking().isSwitching();
}

} // namespace game
