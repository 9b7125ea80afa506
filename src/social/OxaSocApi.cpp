/*
 * Runs the login to a social network as one state shared by static functions. init stores the
 * callback and parameters, chooses the network, makes its adapter and waits for API_READY. That
 * event starts a friends loader, whose end sends INIT_OK and then calls the callback. A new init
 * or disableApi drops the load that is under way. Questions about the player on the network go to
 * the adapter and give an empty text without one.
 */
#include "social/OxaSocApi.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/util/CRC32.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "player/saves/Saves.h"
#include "social/Achievement.h"
#include "social/IGameService.h"
#include "social/friends/FriendsLoader.h"
#include "social/networks/SocialAdapters.h"
#include "state/LaunchVarsHelper.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/NetworkEvent.h"

namespace game {
namespace {

/// The current login: its adapter, and the load that runs through it.
struct Login : Object {
    void waitForAdapter() { dispatcher->on(NetworkEvent::API_READY, this, &Login::onApiReady); }

    void onApiReady() {
        // Also ends the subscription to API_READY, so a second such event does not start another
        // load.
        stopLoading();
        // Stored before load() runs, because the load may finish inside that call and onLoaded
        // compares the member. The local reference keeps the loader alive should a listener drop
        // it meanwhile.
        const Ref<FriendsLoader> started = loader = make<FriendsLoader>(adapter);
        started->on(FriendsLoader::FRIENDS_LOADED, this, &Login::onLoaded);
        started->load();
    }

    void onLoaded() {
        const Ref<FriendsLoader> finished = loader;
        dispatcher->dispatch(NetworkEvent(NetworkEvent::INIT_OK));
        // The callback is taken out before it is called, so it runs once and may itself call init,
        // which stores a new one.
        if (loader == finished) // a listener may have given up, or begun another login
            std::exchange(callback, {})();
    }

    void stopLoading() {
        dispatcher->off(NetworkEvent::API_READY, this, &Login::onApiReady);
        discard(loader);
    }

    void takeSettingsOf(const std::string& network) {
        // A network that is not social leaves both addresses as they were.
        if (!CurrentNetwork::isSoc())
            return;
        if (network == CurrentNetwork::FBMOBILE) {
            appUrl = Config::getText("fb_app_url");
            groupUrl = Config::getText("fb_group_url");
        } else {
            groupUrl = network == CurrentNetwork::OKMOBILE ? Config::getText("ok_group_url") : "";
        }
    }

    const Ref<Dispatcher> dispatcher = make<Dispatcher>();
    Value launchvars = Value::object();
    Callback<> callback;
    Ref<SocApiNetwork> adapter;
    Ref<FriendsLoader> loader;
    Ref<IGameService> gameService;
    std::string appUrl;
    std::string groupUrl;
};

Login& login() {
    return runState<Login>();
}

/// Launch parameters come from outside. One that names a network on which the game cannot start is passed over.
void takeNetworkFrom(const Value& params) {
    if (!params.has("network"))
        return;
    const std::string code = params["network"].toText();
    if (SocialAdapters::has(code))
        CurrentNetwork::setNetwork(code);
    else
        Log::w(OxaSocApi::LOG_CH, "Ignore Network Without Adapter", code);
}

} // namespace

void OxaSocApi::init(const Value& params, std::function<void()> callback, Object* owner) {
    Login& current = login();
    // The old load goes first, or its end could call the callback stored below.
    current.stopLoading();
    current.callback = {std::move(callback), owner};
    current.launchvars = params.isObject() ? params : Value::object();
    // Subscribes before the adapter exists, since for an adapter that does not announce its
    // readiness the event is sent at the end of this function.
    current.waitForAdapter();

    takeNetworkFrom(params);
    if (isVK())
        throw Error("network is VK");
    current.takeSettingsOf(network());

    const Ref<SocApiNetwork> adapter = SocialAdapters::create(network(), current.launchvars);
    if (!adapter)
        return Log::e(LOG_CH, "Error No Adapter For Network", network());
    if (current.adapter)
        current.adapter->keepForTurn(); // this may be one of its own callbacks
    // Must be set before the event below, whose handler gives this adapter to the loader.
    current.adapter = adapter;
    if (!adapter->announcesReadiness())
        dispatcher().dispatch(NetworkEvent(NetworkEvent::API_READY));
}

void OxaSocApi::disableApi() {
    login().stopLoading();
    login().callback.reset();
    login().launchvars = Value::object();
}

Dispatcher& OxaSocApi::dispatcher() {
    return *login().dispatcher;
}

SocApiNetwork* OxaSocApi::api() {
    return login().adapter.get();
}

bool OxaSocApi::isFbAdapter() {
    return api() && api()->isFacebook();
}

std::string OxaSocApi::auth_key() {
    return LaunchVarsHelper::authKey();
}

std::string OxaSocApi::APP_URL() {
    return login().appUrl;
}

std::string OxaSocApi::APP_GROUP_URL() {
    return login().groupUrl;
}

std::string OxaSocApi::network_user_id() {
    return api() ? api()->getUserNetworkId() : "";
}

std::string OxaSocApi::language() {
    return api() ? api()->getLanguage() : "";
}

std::string OxaSocApi::loginData() {
    return api() ? api()->loginData() : "";
}

SocApiUser* OxaSocApi::socApiUser() {
    return player().socData();
}

std::string OxaSocApi::KT_network_user_id(std::string id) {
    // The first id that is not empty counts: the one given, the one on the network, the uid in the
    // save, then an id of the device.
    if (id.empty())
        id = network_user_id();
    if (id.empty())
        id = Saves::load()["user"]["uid"].toText();
    if (id.empty())
        id = MobileDevicePropertiesUtil::getSomeID();
    return std::to_string(CRC32::checkSum(id));
}

Value OxaSocApi::launchvars() {
    return login().launchvars;
}

std::string OxaSocApi::getVkReferrer() {
    return launchvars()["referrer"].toText();
}

std::string OxaSocApi::advId() {
    const std::string referrer = getVkReferrer();
    // Cuts at the first underscore: "ad_12_7" gives "12_7", and "ad" gives an empty text.
    const size_t cut = referrer.find('_');
    return cut == referrer.npos ? "" : referrer.substr(cut + 1);
}

std::string OxaSocApi::privateKey() {
    return launchvars()["secret"].toText();
}

void OxaSocApi::fbAction(const OpenGraphPost& post) {
    Log::i(LOG_CH, "FB Action Post Start", post.action.name, post.id);
    // Asks the adapter and not the network code, since the adapter sends the post and the code can
    // change before it does.
    if (!isFbAdapter())
        return Log::w(LOG_CH, "Abort FB Action Post Not Available On Network", network());
    try {
        api()->sendAction(post);
    } catch (const std::exception& error) {
        Log::e(LOG_CH, "Error Send FB Action Post", error);
    }
}

void OxaSocApi::unlockAchievement(int index, bool isMine, bool isMirelWorld) {
    Log::i(LOG_CH, "Unlock Achievement", index, "world", isMirelWorld ? "mirel" : "main", "mine", isMine);
    const auto id = Achievement::getExternalAchievementID(index, isMine, isMirelWorld);
    // An index outside its range has no id: mine 31 ends here, as the mines go up to 30.
    if (!id)
        Log::e(LOG_CH, "Error No Achievement Data Found", index);
    else if (!gameService())
        Log::e(LOG_CH, "Error No Game Service Connected");
    else
        gameService()->unlockAchievement(*id);
}

IGameService* OxaSocApi::gameService() {
    return login().gameService.get();
}

void OxaSocApi::setGameService(Ref<IGameService> service) {
    login().gameService = std::move(service);
}

} // namespace game
