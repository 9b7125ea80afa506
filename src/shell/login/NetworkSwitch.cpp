#include "shell/login/NetworkSwitch.h"

#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/login/FacebookLogin.h"
#include "social/OxaSocApi.h"
#include "social/mail/UserMail.h"
#include "state/CachedSharedManager.h"
#include "state/Dispatchers.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/NetworkEvent.h"
#include "state/SharedManager.h"

namespace game {
namespace {

std::string localIdOn(const std::string& network) {
    return network == OxaSocApi::NO    ? MobileDevicePropertiesUtil::getNID()
           : network == OxaSocApi::ADV ? identifiers().idfa
                                       : identifiers().gs_uid;
}

/// Fills the models from the save of that user of the current network.
void becomePlayer(const std::string& id) {
    replacePlayer();
    UserLevels::setLevels(nullptr);
    UserCraftItems::clear();

    Accounts::enter(id);
    Connection::countSecuredWin();
    Value save = Saves::load();
    if (!save["user_boosters"].isList())
        save.set("user_boosters", Value::list());
    Connection::processResponseObject(save, true);
}

} // namespace

NetworkSwitch::NetworkSwitch(std::string network, std::function<void()> onDone,
                             std::function<void(const Failure&)> onFailed)
    : _network(std::move(network)), _onDone(std::move(onDone)), _onFailed(std::move(onFailed)) {}

void NetworkSwitch::start(bool showPopup) {
    if (OxaSocApi::isLocal(_network)) {
        const std::string id = localIdOn(_network);
        enter(id, Value::object({{"viewer_id", id}}));
    } else if (_network != OxaSocApi::FBMOBILE) {
        Log::w("[MobileNetworkingManager]", "No Login For Network", _network);
        fail({Reason::UNSUPPORTED});
    } else {
        NetworkChecker::checkNetwork(showPopup).then([this] { logIn(); },
                                                     [this](const std::string& reason) { fail({reason}); }, this);
    }
}

void NetworkSwitch::logIn() {
    FacebookLogin::logIn().then(
        [this](const Value& profile) {
            identifiers().cp_id = profile["token_for_business"].toText();
            enter(profile["id"].toText(), profile);
        },
        [this](const std::string& reason) {
            fail({reason, reason != Reason::CANCEL});
        },
        this);
}

void NetworkSwitch::enter(const std::string& id, const Value& loginData) {
    Connection::cancelCurrentRequests();
    // The account's other devices are to find what was gained here; nobody waits for the answer.
    if (connectionState().AuthSocReady && !OxaSocApi::isNO())
        Connection::sendSaveToServer();
    Saves::writeAllSaves();
    const bool isAnother = OxaSocApi::network() != _network;
    connectionState().AuthSocReady = false;
    OxaSocApi::setNetwork(_network);
    _entered = true;

    // At once, not after the friends have loaded: the models write into whichever save is current.
    becomePlayer(id);
    CachedSharedManager::setSetting(SharedManager::KEY_UINFO, SharedManager::UID, id);
    if (isAnother) {
        UserMail::clear();
        SeedPacksList::initFirstPurchaseList(nullptr);
    }

    EventManager::add(NetworkEvent::API_ERROR, this, [this] { fail({NetworkEvent::API_ERROR, true}); });
    if (!OxaSocApi::isNO())
        NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_LOST, this, [this] {
            fail({Reason::NETWORK_ERROR, true});
        });
    OxaSocApi::init(
        loginData,
        [this] {
            GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::UPDATE_USER, Saves::load("", false)["user"]));
            GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::AUTH_CHANGE));
            authenticate();
        },
        this);
}

void NetworkSwitch::authenticate() {
    EventManager::add(NetworkEvent::AUTH_OK, this, [this] {
        Accounts::confirm();
        dispose();
        _onDone();
    });
    if (!OxaSocApi::isNO())
        for (const char* error : {NetworkEvent::NETWORK_ERROR, NetworkEvent::ERROR_SERVER_RESPONSE})
            EventManager::add(error, this, [this, error] { fail({error}); });
    Connection::auth();
}

void NetworkSwitch::fail(const Failure& failure) {
    Log::w("[MobileNetworkingManager]", "Connect Failed", _network, failure.reason);
    dispose();
    if (_entered)
        OxaSocApi::disableApi();
    _onFailed(failure);
}

} // namespace game
