#include "tools/server/Saves.h"
#include "tools/server/game/GameServer.h"

namespace backend {
namespace {

/// The game quotes it in logs and mails to the support, and keeps it in its save. Only from a reply with a user does a
/// device learn that its clock is far behind.
void tellUserId(Command& command) {
    command.reply.set("user", command.reply["user"].orElse(Value::object()).set("user_id", command.userId));
}

void authenticate(Command& command) {
    const int sessions = command.account["sessions"].toInt() + 1;
    command.account.set("sessions", sessions).set("visited", command.now);
    command.reply.set("instance", sessions).set("isFirstSync", sessions == 1);
    tellUserId(command);
    offerFirstPurchase(command.settings, command.params["__mobile_save_pack"], command.account["save"], command.reply);
}

void save(Command& command) {
    checkSave(command.params["__mobile_save_pack"]);
}

/// The reply with which the client is told that a command cannot be carried out.
GameServer::Handler declining(const char* reason) {
    return [reason](Command& command) { command.reply.set("status", "error").set("ERROR", reason); };
}

} // namespace

void addProgress(GameServer& server) {
    server.on("auth", authenticate);
    server.on("save", save);
    // No location is locked for a time, and no link is worth a reward.
    server.on("open_location", [](Command& command) { command.reply.set("lock_time", 0); });
    server.on("check_reward_link", [](Command& command) { command.reply.set("mail_rewards", Value::list()); });
    // The catalogs have no mine.
    server.on("wheel_mine_friend_rolled", declining("Unknown Mine"));
}

} // namespace backend
