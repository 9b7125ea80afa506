#include "tools/server/game/GameServer.h"
#include "tools/server/game/Mail.h"

#include <algorithm>

namespace backend {
namespace {

constexpr int64_t LOCK_SECONDS = DAY_SECONDS;
constexpr int64_t FOR_GOOD = 365 * DAY_SECONDS; ///< as every login tells it again

int64_t scoreOn(const Value& save, int level) {
    for (const Value& record : save["levels"].items())
        if (record["level_id"].toInt() == level)
            return record["score"].toInt64();
    return 0;
}

Value standingOf(const std::string& userId, const Value& account, int64_t now) {
    const Value save = account["save"], user = save["user"];
    double total = 0;
    for (const Value& record : save["levels"].items())
        total += record["score"].toNumber();
    return Value::object({{"user_id", userId},
                          {"level", user["level"]},
                          {"mirel_level", user["mirel_level"]},
                          {"total_score", total},
                          {"last_level_score", scoreOn(save, std::max(user["mirel_level"].toInt(), 1) - 1)},
                          {"last_days_visit", (now - account["visited"].orElse(now).toInt64()) / DAY_SECONDS},
                          {"paying", user["is_paid"].toInt()}});
}

void tellLevels(Command& command) {
    Value levels = Value::list();
    for (const std::string& id : command.idsIn("friends_list"))
        if (const Value account = command.accounts.of(id); account.has("save"))
            levels.push(standingOf(id, account, command.now));
    command.reply.set("friends_level", levels);
}

void tellTop(Command& command) {
    const int level = Value(required(command.params, "level")).toInt();
    std::vector<std::string> ids = command.idsIn("friends_list");
    ids.push_back(command.userId);
    std::vector<Value> top;
    for (const std::string& id : ids)
        if (const int64_t score = scoreOn(command.accounts.of(id)["save"], level); score > 0)
            top.push_back(Value::object({{"user_id", id}, {"score", score}}));
    std::stable_sort(top.begin(), top.end(),
                     [](const Value& a, const Value& b) { return a["score"].toNumber() > b["score"].toNumber(); });
    command.reply.set("new_game", Value::object({{"id", level}, {"top", Value::list(top)}}));
}

Value lockOf(const std::string& friendId, int kind, int64_t until) {
    return Value::object({{"friend_id", friendId}, {"request_id", kind}, {"until", until}});
}

/// Drops the locks that have run out, or were made while the clock was ahead, and tells the others. Those who have
/// joined are locked too, so that nobody invites them again.
void tellLocks(Command& command) {
    Value running = Value::list();
    for (const Value& lock : command.account["locks"].items())
        if (const int64_t left = lock["until"].toInt64() - command.now; left > 0 && left <= LOCK_SECONDS)
            running.push(lock);
    command.account.set("locks", running);
    Value told = running.copy();
    for (const std::string& friendId : command.account["joined"].keys())
        told.push(lockOf(friendId, Kind::JOINED, command.now + FOR_GOOD));
    command.reply.set("friends_lock", told);
}

void addLocks(Command& command) {
    const int kind = Value(required(command.params, "request_id")).toInt();
    Value locks = command.account["locks"].orElse(Value::list());
    for (const std::string& key : command.idsIn("to_id"))
        locks.push(lockOf(key, kind, command.now + LOCK_SECONDS));
    command.account.set("locks", locks);
    tellLocks(command);
}

} // namespace

void addFriends(GameServer& server) {
    server.on("auth", tellLevels);
    server.on("auth", tellLocks);
    server.on("level_top", tellTop);
    server.on("addLock", addLocks);
    server.on("v_action", [](Command& command) {
        if (command.params["va_recommend"].truthy())
            command.account.set("recommended", command.now);
    });
}

} // namespace backend
