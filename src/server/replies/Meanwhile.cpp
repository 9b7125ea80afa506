#include "server/replies/Meanwhile.h"

#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/purchases/Purchases.h"

#include <algorithm>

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
    return result;
}

} // namespace game
