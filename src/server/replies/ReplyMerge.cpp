#include "server/replies/ReplyMerge.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/ConnectionState.h"
#include "server/path/CommandPath.h"
#include "server/replies/ReplyFields.h"
#include "server/replies/UserMerge.h"
#include "state/ServerClock.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

#include <algorithm>

namespace game {
namespace {

/// A server that is this many seconds ahead is believed only when it also sends the player.
constexpr double LARGE_CLOCK_DIFF = 300;

struct BuildOrder {
    OnDone callback;
};

/// An object; or a list, which is how a server writes an empty one.
bool isReply(const Value& data) {
    return data.isObject() || data.isList();
}

void correctClock(const Value& reply) {
    if (reply.has("__REQUEST_TIME__"))
        Log::i(CONNECTION_LOG, "Request Time", reply["__REQUEST_TIME__"]);
    const std::int64_t timestamp = reply["timestamp"].toInt64();
    if (timestamp <= 0)
        return;
    const double diff = static_cast<double>(timestamp) - ServerClock::getLocalUnixTime();
    if (diff < LARGE_CLOCK_DIFF)
        Log::i(CONNECTION_LOG, "UnixTime Fine Correction From Server Data", diff);
    else if (reply.has("user"))
        Log::i(CONNECTION_LOG, "UnixTime Large Diff Force Set From Server With New Save", diff);
    else
        return Log::w(CONNECTION_LOG, "UnixTime Large Diff Encounter Without New Save Data", diff);
    ServerClock::setUnixTime(timestamp);
}

/// Makes lists of the fields that replace a list of the save. One that cannot be a list replaces nothing; only boosters
/// may be null, which means that the player has none.
void checkLists(Value reply) {
    for (const std::string_view field : {"levels", "resources", "user_boosters"}) {
        const Value value = reply[field];
        const bool noBoosters = field == "user_boosters" && value.isNull();
        if (value.isObject())
            reply.set(field, Utils::toArray(value));
        else if (!value.isList() && !noBoosters)
            reply.remove(field);
    }
}

void mergeIntoSave(const Value& reply, Value save) {
    if (reply["user"].isObject())
        UserMerge::merge(reply, save);
    if (reply.has("coins"))
        Log::i(CONNECTION_LOG, "Response Coins", reply["coins"]);
    for (const char* field : {"migrate", "levels", "resources", "wheel_mine"})
        if (reply[field].truthy())
            save.set(field, reply[field].copy());
    save.set("cheater", reply["cheater"]);
    save.set("unixTime", ServerClock::getUnixTime());
}

/// The account has gone on elsewhere. Its save takes the place of this one, with its notes of what was granted to it.
void takeKeptSave(const Value& reply, Value save) {
    for (const char* field : {Saves::WHEEL_BOUGHT, Saves::WHEEL_PRIZE, "wheel", "mail_receipt", "last_offer_step",
                              "daily_bonus_number", "mobile_actions"})
        save.set(field, reply[field].copy());
    // In a whole save a 0 means that nothing is left, and lives have been coming back since it was made.
    for (const char* field : {"coins", "life", "life_time", "play_move_bonus", "play_time_bonus"})
        if (const Value kept = reply["user"][field]; kept.isNumber())
            save["user"].set(field, std::max<std::int64_t>(kept.toInt64(), 0));
    if (reply.has("resources"))
        UserCraftItems::clear(); // what only this save had is not in the reply
    Revision::join(save, reply);
}

/// A login must fill all models: what its reply lacks comes from the save.
void completeLogin(Value reply, const Value& save) {
    // A first login, for which the server has no other save. It may have counted an attempt whose answer was lost.
    const bool isFirst = Accounts::isUnconfirmed() && !reply["user"].has("life");
    connectionState().isFirstSync = reply["isFirstSync"].truthy() || isFirst;
    // A copy of the guest's save lacks the life that is at stake in a level.
    std::set<std::string>& payers = connectionState().levelPayers;
    if (isFirst && Accounts::isBorrowed() && !payers.empty())
        payers.insert(Accounts::current());
    if (!reply["user"].truthy())
        reply.set("user", save["user"]);
    if (!reply.has("levels"))
        UserLevels::setLevels(save["levels"]);
    if (!reply.has("resources") && !reply["user_items"].truthy())
        UserCraftItems::setList(save["resources"]);
    if (!reply["user_boosters"].truthy()) {
        reply.remove("user_boosters");
        if (!UserBoosters::needUpdate())
            UserBoosters::updateFromArray(save["user_boosters"], true);
    }
    if (!reply["wheel_mine"].truthy())
        reply.set("wheel_mine", save["wheel_mine"]);
}

void confirmBuildOrder() {
    try {
        std::exchange(runState<BuildOrder>().callback, nullptr)();
    } catch (const std::exception& error) {
        Log::e(CONNECTION_LOG, "Error Perform Build Callback", error);
    }
}

} // namespace

ReplyMerge::Result ReplyMerge::parseResponse(const std::string& response) {
    if (response == "error") {
        Log::e(CONNECTION_LOG, "Error Server Internal Fail");
        return {};
    }
    const std::optional<Value> data = tryParseJson(response);
    if (!data || !isReply(*data)) {
        Log::e(CONNECTION_LOG, "Error Parse Response JSON");
        return {};
    }
    Log::i(CONNECTION_LOG, "Response", Log::optimize(*data));
    return processResponseObject(*data);
}

ReplyMerge::Result ReplyMerge::processResponseObject(const Value& data, bool notFromNet) {
    Log::i(CONNECTION_LOG, "Process Response", notFromNet ? "Not From Net" : "From Net");
    if (data["status"].asText() == "error") {
        const std::string error = data["ERROR"].orElse(Reason::UNKNOWN).toText();
        Log::e(CONNECTION_LOG, "Error Server Fail", error);
        return {.error = error.empty() ? "Error Server Unknown Fault" : error};
    }
    if (checkUrgentDialog(data))
        return {};

    const Value reply = data.isObject() ? data.copy() : Value::object();
    checkLists(reply);
    correctClock(reply);

    // Some models write what they have taken over, and all of them find the merged values in the save.
    const Saves::Together together;
    const Value save = Saves::load("", false);
    mergeIntoSave(reply, save);
    if (!notFromNet && reply.has(Revision::FIELD))
        takeKeptSave(reply, save);
    Saves::save(save);
    if (reply["act"].asText() == CommandPath::COMMAND_AUTH)
        completeLogin(reply, save.copy());

    ReplyFields::apply(reply);
    if (reply["buy_status"].asText() == "ok")
        confirmBuildOrder();
    LocationList::checkStartOpenLocationTimer();
    return {reply};
}

bool ReplyMerge::checkUrgentDialog(const Value& data) {
    std::optional<Value> reply = data;
    if (const std::string& text = data.asText(); !text.empty() && text != "none")
        reply = tryParseJson(text);
    if (!reply)
        Log::e(CONNECTION_LOG, "Error Parse Urgent Dialog Data");
    if (!reply || (*reply)["error"].asText() != "invalid_game_version")
        return false;
    DialogManager::showDialog(Dialogs::PopupUpdate({.url = (*reply)["url"].toText()}));
    return true;
}

bool ReplyMerge::isAccepted(const std::string& response) {
    const Value data = tryParseJson(response).value_or(nullptr);
    return isReply(data) && data["status"].asText() != "error" && !data["error"].truthy();
}

void ReplyMerge::setBuildCallback(OnDone callback) {
    runState<BuildOrder>().callback = std::move(callback);
}

} // namespace game
