#include "shell/login/NetworkSwitch.h"

#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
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

#include <map>

namespace game {
namespace {

constexpr const char* LOG_CH = "[MobileNetworkingManager]";

/// The field of a save's `user` that names its owner. The save of "no" belongs to the device, whatever its id.
const std::map<std::string, std::string> OWNER_FIELDS = {{OxaSocApi::FBMOBILE, "uid_fb"},
                                                         {OxaSocApi::VKMOBILE, "uid_vk"},
                                                         {OxaSocApi::GAME_SERVICE, "uid_gpg"},
                                                         {OxaSocApi::ADV, "uid_adv"}};

Value localLoginData(const std::string& network) {
    if (network == OxaSocApi::NO)
        return Value::object();
    return Value::object({{"viewer_id", network == OxaSocApi::ADV ? identifiers().idfa : identifiers().gs_uid}});
}

// A social network without a save gets a copy of a local one. Until its first login has got through, that is only
// borrowed: after a failure, or the end of the process, it would grow stale while the player plays on.

void setBorrower(const Value& network) {
    SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::BORROWER, network);
}

std::string borrower() {
    return SharedManager::getSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::BORROWER).toText();
}

void dropBorrowedSave() {
    if (const std::string network = borrower(); !network.empty()) {
        Saves::clearSave(network);
        setBorrower({});
    }
}

/// Fills the models from the current network's save.
void becomePlayer() {
    replacePlayer();
    UserLevels::setLevels(nullptr);
    UserCraftItems::clear();

    Connection::countSecuredWin();
    const Value save = Saves::load();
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
        enter(localLoginData(_network));
    } else if (_network != OxaSocApi::FBMOBILE) {
        Log::w(LOG_CH, "No Login For Network", _network);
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
            enter(profile);
        },
        [this](const std::string& reason) {
            fail({reason, reason != Reason::CANCEL});
        },
        this);
}

void NetworkSwitch::enter(const Value& loginData) {
    Connection::cancelCurrentRequests();
    Saves::writeAllSaves();
    const bool isAnother = OxaSocApi::network() != _network;
    connectionState().AuthSocReady = false;
    OxaSocApi::setNetwork(_network);
    _entered = true;

    dropBorrowedSave();
    if (!OxaSocApi::isNO() && !SharedManager::hasData(Saves::PREFIX_SAVE_NAME + _network, "user"))
        setBorrower(_network);
    // At once, not after the friends have loaded: the models write into whichever save is current.
    becomePlayer();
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
            claimSave();
            connectionDispatcher().dispatch(NetworkEvent(NetworkEvent::UPDATE_USER, Saves::load("", false)["user"]));
            connectionDispatcher().dispatch(NetworkEvent(NetworkEvent::AUTH_CHANGE));
            authenticate();
        },
        this);
}

void NetworkSwitch::claimSave() const {
    const std::string id = OxaSocApi::network_user_id();
    const auto known = OWNER_FIELDS.find(_network);
    const std::string field = known == OWNER_FIELDS.end() ? "uid" : known->second;
    const std::string owner = Saves::load()["user"][field].toText();
    if (known != OWNER_FIELDS.end() && !owner.empty() && !id.empty() && owner != id) {
        Log::w(LOG_CH, "Save Belongs To Another User", _network);
        Saves::clearAndNewSave();
        const Ref<SocApiUser> profile = player().socData();
        becomePlayer();
        player().setSocApiUser(profile);
    }
    if (id.empty())
        return;
    Saves::save(Value::object({{"user", Saves::load()["user"].set(field, id)}}));
    if (_network == OxaSocApi::GAME_SERVICE)
        Saves::save(Value::object({{"gs_uid", id}}));
    CachedSharedManager::setSetting(SharedManager::KEY_UINFO, SharedManager::UID, id);
}

void NetworkSwitch::authenticate() {
    EventManager::add(NetworkEvent::AUTH_OK, this, [this] {
        if (borrower() == _network)
            setBorrower({});
        dispose();
        _onDone();
    });
    if (!OxaSocApi::isNO())
        for (const char* error : {NetworkEvent::NETWORK_ERROR, NetworkEvent::ERROR_SERVER_RESPONSE})
            EventManager::add(error, this, [this, error] { fail({error}); });
    Connection::auth();
}

void NetworkSwitch::fail(const Failure& failure) {
    Log::w(LOG_CH, "Connect Failed", _network, failure.reason);
    dispose();
    if (_entered)
        OxaSocApi::disableApi();
    _onFailed(failure);
}

} // namespace game
