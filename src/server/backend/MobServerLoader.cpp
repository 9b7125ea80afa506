#include "server/backend/MobServerLoader.h"

#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/log/Secrets.h"
#include "core/net/Reason.h"
#include "core/net/SimpleLoader.h"
#include "core/screen/Device.h"
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/saves/Accounts.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/Envelope.h"
#include "server/replies/ReplyMerge.h"
#include "server/replies/UserMerge.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

struct RequestNumbers {
    int last = 0;
    int lastUpdate = 0;
};

Value commonVariables(const std::string& method) {
    return Value::object({{"method", method},
                          {"mob_version", VersionGame::getVersion()},
                          {"mob_platform", VersionGame::getPlatform()},
                          {"install_date", appState().firstStartApp},
                          {"isint", 1},
                          {"unixTime", ServerClock::getUnixTime()},
                          {"kelto_id", MobileDevicePropertiesUtil::getNID()}});
}

/// The save with this device's ids. One account's progress must never reach another's record: the game service's id
/// decides where it is known, else the advertising id.
Value saveToSend() {
    const Identifiers& ids = identifiers();
    const std::string& ours = ids.gs_uid.empty() ? ids.idfa : ids.gs_uid;
    const std::string owner = Saves::load("", false)[ids.gs_uid.empty() ? "advertising_id" : "gs_uid"].toText();
    if (!ours.empty() && !owner.empty() && owner != ours)
        Accounts::enter(ours, owner);
    const Value known = Value::object();
    Envelope::setIDs(known);
    Saves::save(known);
    return Revision::next();
}

void checkReceivedCoins(const Value& reply) {
    if (const int coins = reply["modify_info"]["coins"].toInt(); coins > 0)
        DialogManager::showDialog(Dialogs::PopupCoinsReceived({.coins = coins}));
}

} // namespace

void MobServerLoader::send(Order order) {
    make<MobServerLoader>(std::move(order))->start();
}

MobServerLoader::MobServerLoader(Order order)
    : _order(std::move(order)), _number(++runState<RequestNumbers>().last),
      _logName(concat("[MobServerLoader][", _number, "]")), _network(CurrentNetwork::network()),
      _askedAt(ServerClock::getLocalUnixTime()), _request(make<HttpRequest>(serverSettings().MOBILE_BACKEND)) {}

MobServerLoader::~MobServerLoader() = default;

void MobServerLoader::start() {
    Log::i(_logName, concat("MobServerLoader - method = ", _order.method), "force", _order.force);
    if (!CurrentNetwork::isNO())
        return Log::e(_logName, "Not for the network", _network, stackTrace());
    if (_request->url.empty())
        Log::e(_logName, "sendSaveToMobServer - request has not got the url!!!");

    holdSelf(true);
    _request->on(HttpEvent::COMPLETE, this, &MobServerLoader::onComplete);
    _request->on(HttpEvent::PROGRESS, this, [this](HttpEvent& event) {
        Log::i(_logName, "Loaded", event.loaded);
        restartTimer();
    });
    _request->on(HttpEvent::STATUS, this, [this](HttpEvent& event) {
        if (event.code != 200)
            Log::w(_logName, "HTTP Status", event.code, event);
    });
    for (const std::string_view type : {HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
        _request->on(type, this, [this](HttpEvent& event) {
            Log::e(_logName, "onErrorHandler - Error: ", event, Secrets::hideInText(event.message));
            fail();
        });

    try {
        _request->method = "post";
        _request->form = variables();
        _meanwhile.emplace();
        if (_order.method == Connection::MOBILE_METHOD_UPDATE)
            runState<RequestNumbers>().lastUpdate = _number;
        Log::i(_logName, Log::optimize(_request->form));
        restartTimer();
        _request->send();
    } catch (const std::exception& error) {
        Log::e(_logName, "load - Error", error);
        fail();
    }
}

Value MobServerLoader::variables() const {
    Value variables = commonVariables(_order.method);
    const Identifiers& ids = identifiers();
    if (_network != CurrentNetwork::NO && !ids.idfa.empty())
        variables.set("advertising_id", ids.idfa);
    if (_network == CurrentNetwork::GAME_SERVICE && !ids.gs_uid.empty())
        variables.set("gs_uid", ids.gs_uid);
    if (_order.method != Connection::MOBILE_METHOD_GET_TIME)
        variables.set("save", writeJson(saveToSend()));
    if (!_order.social.empty())
        variables.set("social", _order.social);
    if (_order.force)
        variables.set("rewrite", 1);
    return variables.set("device_is_tablet", Device::isTablet() ? "1" : "0")
        .set("device_name", MobileDevicePropertiesUtil::getDeviceName());
}

void MobServerLoader::restartTimer() {
    cancel(_timer);
    const auto onPingTimeout = [this] {
        Log::e(_logName, "onPingTimeout");
        fail();
    };
    _timer = after(TIME_FOR_PING, onPingTimeout, this);
}

void MobServerLoader::onComplete(HttpEvent& event) {
    end();
    const std::optional<Value> parsed = tryParseJson(event.text());
    Log::i(_logName, _order.method, Log::optimize(parsed.value_or(event.text())));
    if (!parsed)
        Log::e(_logName, "onCompleteHandler - PARSE ERROR");
    const Value reply = parsed && parsed->isObject() ? *parsed : Value::object();

    if (reply["timestamp"].toInt64() > 0 && ServerClock::isRecent(_askedAt))
        ServerClock::setUnixTime(reply["timestamp"].toInt64());
    // The dialog blocks the game, but it can open only once the start has come to a screen.
    if (ReplyMerge::checkUrgentDialog(reply))
        return _order.onError();
    // The start waits for this request, whatever goes wrong with its reply.
    guarded([&] { takeReply(reply); });

    if (_order.force)
        return;
    Log::i(_logName, "onSendComplete - Try SendAdLinkData 1");
    Connection::sendAdLinkData();
    if (_order.onDone) {
        Log::i(_logName, "onSendComplete - callback() ...");
        after(0, _order.onDone);
    }
}

void MobServerLoader::takeReply(const Value& reply) const {
    if (reply.has("migrated_to"))
        Log::i(_logName, "migrated_to", reply["migrated_to"]);
    // What it tells may be a save that this device itself has sent since.
    const bool isOvertaken = _number < runState<RequestNumbers>().lastUpdate;
    if (CurrentNetwork::network() != _network || isOvertaken) {
        Log::w(_logName, "Skipped the save of", _network);
    } else {
        checkReceivedCoins(reply);
        if (const Value save = reply["save"]; save.isObject())
            ReplyMerge::processResponseObject(_meanwhile->addedTo(save));
    }
    if (reply["country"].truthy())
        UserMerge::setCountry(reply["country"].toText());
}

void MobServerLoader::fail() {
    end();
    _order.onError();
}

void MobServerLoader::end() {
    keepForTurn();
    _request->close();
    dispose();
}

Promise<Value> MobServerLoader::call(const std::string& method, const Value& params) {
    const Value variables = Utils::extend({}, {params, commonVariables(method)}).set("user_is_paid", player().is_paid);
    const Deferred<Value> result;
    const auto onLoaded = [result](const std::string& body) {
        if (const std::optional<Value> reply = tryParseJson(body))
            return result.resolve(*reply);
        Log::e(CONNECTION_LOG, "Error Parse Mobile Server Response");
        result.reject(Reason::INTERNAL_ERROR);
    };
    SimpleLoader::load(serverSettings().MOBILE_BACKEND, variables, "post", CALL_TIMEOUT)
        .then(onLoaded, [result](const std::string& reason) { result.reject(reason); });
    return result.promise();
}

} // namespace game
