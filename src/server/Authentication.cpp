// How the current network's save becomes the player: with the save backend's help, or through the game server.
#include "analytics/Stat.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "player/User.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/commands/DailyBonus.h"
#include "server/path/CommandPath.h"
#include "server/path/Envelope.h"
#include "server/replies/ReplyMerge.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "state/NetworkEvent.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

constexpr double AUTH_TIMEOUT = 7000;

void logStep(const char* step) {
    Log::i(concat(CONNECTION_LOG, step), CurrentNetwork::network());
}

void endAuth() {
    connectionState().AuthSocReady = true;
    EventManager::dispatch(NetworkEvent(NetworkEvent::AUTH_OK));
    Stat::socialConnect();
}

/// Goes on whatever the backend says, so that a device that is offline can play. After a login to a social network,
/// which authenticates itself, it goes no further.
void askBackend(const char* method, OnDone next) {
    const auto goOn = [next = std::move(next)] {
        if (CurrentNetwork::isNO())
            next();
    };
    Connection::sendSaveToMobServer(false, "", method, goOn, goOn);
}

void authLocal() {
    const auto takeSave = [] {
        logStep("::auth:anser");
        ReplyMerge::processResponseObject(Saves::load("", false), true);
        endAuth();
    };
    const auto askCountry = [takeSave, network = CurrentNetwork::network()] {
        if (CurrentNetwork::network() != network)
            Log::w(CONNECTION_LOG, "EMULATE is not actual anymore! have been logged to another network");
        askBackend(Connection::MOBILE_METHOD_GET_COUNTRY, takeSave);
    };
    askBackend(Connection::MOBILE_METHOD_GET_TIME, [askCountry] {
        logStep("::auth:EMULATE");
        askBackend(Connection::MOBILE_METHOD_UPDATE, askCountry);
    });
}

Value loginParams(const Value& save) {
    const Value launch = OxaSocApi::launchvars();
    const SocApiUser* profile = OxaSocApi::socApiUser();
    const Value person = profile ? Value::object({{"sex", profile->sex}, {"bdate", profile->bdate}}) : Value::object();
    return Value::object({
        {"ref_user", launch["user_id"].looseEquals(launch["viewer_id"]) ? "" : launch["user_id"].toText()},
        {"friends_list", join(FriendsManager::instance().appFriendsHash().getKeys(), ",")},
        {"vk_referrer", OxaSocApi::getVkReferrer()},
        {"vk_user", writeJson(person)},
        {"login_data", OxaSocApi::loginData()},
        {"level", save["user"]["level"]},
        {"hero", save["user"]["hero"]},
        {"next_roll_time", save["next_roll_time"]},
    });
}

void onLoginFailed(const std::string& reason) {
    // No reply has filled them again, and the buildings count for the lives.
    UserCraftItems::setList(Saves::load("", false)["resources"]);
    if (reason == Reason::CANCEL) {
        // Another change of network has taken over, and must not be told that it has failed.
        logStep("::auth:cancelled");
    } else if (connectionState().isUserConnection) {
        logStep("::auth:switchNetworkOnNO");
        optionallyCall(connectionState().goOffline);
        PopupConnection::show(false);
    } else {
        logStep("::auth:goOfflineWithSoc");
        EventManager::dispatch(NetworkEvent(NetworkEvent::NETWORK_ERROR));
    }
}

void onLoginReply(const std::string& reply) {
    ReplyMerge::Result merged;
    guarded([&] { merged = ReplyMerge::parseResponse(reply); });
    if (!merged)
        return onLoginFailed(Reason::INTERNAL_ERROR);
    logStep("::auth ================== show AO");
    // The hero that was chosen on the device wins over the server's.
    Saves::save(Value::object({{"user", Saves::load("", false)["user"].set("hero", player().hero)}}));
    DailyBonus::settleClaim(merged.reply);
    endAuth();
}

void authSocial() {
    const Value save = Revision::next();
    const Value params = loginParams(save).set(Envelope::SAVE_PACK, save);
    UserCraftItems::clear();
    CommandPath::sendCommand(CommandPath::COMMAND_AUTH, params, onLoginReply, onLoginFailed, AUTH_TIMEOUT);
}

} // namespace

void Connection::beginDay(OnDone onBegun) {
    if (!connectionState().AuthSocReady || CurrentNetwork::isNO())
        return;
    logStep("::beginDay");
    const auto onReply = [onBegun = std::move(onBegun)](const std::string& text) {
        if (!ReplyMerge::isAccepted(text))
            return;
        Value login = parseJson(text), news = Value::object();
        for (const char* field :
             {"timestamp", "instance", "daily_bonus", "bonus_coins_pack", "friends_lock", "mail_in"})
            if (login.has(field))
                news.set(field, login[field]);
        ReplyMerge::processResponseObject(news);
        DailyBonus::settleClaim(login);
        if (login.has("daily_bonus"))
            onBegun();
    };
    CommandPath::sendCommand(
        CommandPath::COMMAND_AUTH, loginParams(Saves::load("", false)), onReply, [](const std::string&) {},
        AUTH_TIMEOUT);
}

void Connection::auth() {
    logStep("::auth");
    if (CurrentNetwork::isNO())
        authLocal();
    else
        authSocial();
}

} // namespace game
