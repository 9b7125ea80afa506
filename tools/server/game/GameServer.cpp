#include "tools/server/game/GameServer.h"

#include "engine/formats/Json.h"
#include "tools/server/Saves.h"
#include "tools/server/Signature.h"

namespace backend {

GameServer::GameServer() {
    for (const auto addTopic : {addProgress, addDailyBonus, addBuildings, addPracticeFriends, addFriends, addMail})
        addTopic(*this);
}

Value GameServer::envelopeIn(const Request& request) {
    return objectIn(fromBase64(required(request.form(), "data")).value_or(""), "The envelope");
}

Reply GameServer::serve(const Visit& visit) const {
    const Value envelope = envelopeIn(visit.request);
    if (required(envelope, "sig") != signatureOf(envelope, visit.settings.configuration["auth_key"].toText()))
        throw Refusal(Status::FORBIDDEN, "The signature is wrong");
    Value reply =
        visit.settings.demandsUpdate ? Value::object({{"error", "invalid_game_version"}}) : perform(visit, envelope);
    return {.body = toBase64(eng::writeJson(reply.set("timestamp", visit.settings.now())))};
}

Value GameServer::perform(const Visit& visit, const Value& envelope) const {
    const std::string act = required(envelope, "act"), userId = required(envelope, "user_id");
    const auto handlers = _handlers.find(act);
    if (handlers == _handlers.end())
        throw Refusal(Status::MALFORMED, "There is no such command");
    Accounts accounts(visit.shelf);
    Command command{envelope, userId, visit.settings, visit.settings.now(), accounts, accounts.of(userId)};

    // A client whose transfer broke sends the very same request again. The prize in the first answer is still owed.
    const std::string digest = digestOf(visit.request.body);
    if (command.account["last"]["request"] == digest)
        return command.account["last"]["reply"];

    if (const Value save = envelope["__mobile_save_pack"]; !save.isUndefined()) {
        checkSave(save);
        // Coins, lives and boosters are counted on the device. So the account's save is told only to one that logs in,
        // and to one that can tell whether it has heard of it: in any other reply it would undo what was spent since.
        if (const Value told = takeSave(command.account, save); act == "auth" || told.has("revision"))
            for (const auto& [field, value] : told.entries())
                command.reply.set(field, value.copy());
        tellPurchases(command.account, save, command.reply);
    }
    for (const Handler& handler : handlers->second)
        handler(command);
    command.reply.set("act", act);
    command.account.set("last", Value::object({{"request", digest}, {"reply", command.reply}}));
    accounts.keepChanges();
    return command.reply;
}

} // namespace backend
