#include "server/replies/Meanwhile.h"

#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/purchases/Purchases.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

void addWins(const Value& reply, const Value& sent, const Value& save) {
    if (!reply["levels"].isList() || !reply["user"].isObject())
        return;
    for (const char* map : {"level", "mirel_level"})
        if (const int reached = save["user"][map].toInt(); reached > sent["user"][map].toInt())
            reply["user"].set(map, std::max(reply["user"][map].toInt(), reached));
    for (const Value& record : save["levels"].items())
        if (sent["levels"].indexOf(record) < 0)
            UserLevels::addLevelWinTo(reply["levels"], record["level_id"].toInt(), record["score"].toInt(),
                                      record["stars"].toInt());
}

/// Single fields tell what the server has made of the save that went along. What has come or gone since counts too,
/// with the purchases in the store among it.
void addChanges(Value reply, const Value& told, const Value& sent, const Value& save) {
    if (told["levels"].truthy())
        return;
    for (const char* field : {"coins", "life"}) {
        const Value value = told["user"][field];
        if (!value.truthy() || std::isnan(value.toNumber()))
            continue;
        const int change = save["user"][field].toInt() - sent["user"][field].toInt();
        // As a text, because the number 0 stands for "not told".
        reply["user"].set(field, std::to_string(std::max(value.toInt() + change, 0)));
    }
}

} // namespace

Meanwhile::Meanwhile() : _account(Accounts::current()), _sent(Saves::load(_account, false)) {}

Value Meanwhile::addedTo(const Value& reply) const {
    Value result = reply.copy(), save = Saves::load(_account, false);
    // Another reply has brought the account's save already, and this device has gone on from there.
    if (result.has(Revision::FIELD) && Revision::hasGrownFrom(save, result) && !Revision::hasGrownFrom(_sent, result))
        for (const std::string& field : save.keys())
            result.remove(field);
    addWins(result, _sent, save);
    Purchases::addTo(result, _sent, save);
    addChanges(result, reply, _sent, save);
    return result;
}

} // namespace game
