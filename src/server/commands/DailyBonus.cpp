#include "server/commands/DailyBonus.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"

namespace game {
namespace {

constexpr const char* CLAIM = "daily_bonus_claim"; ///< in the save: {day, type, id, count}
constexpr int DAYS = 5;

Value claim() {
    return Saves::load("", false)[CLAIM];
}

void setClaim(const Value& prize) {
    Saves::save(Value::object({{CLAIM, prize}}));
}

/// The prize and the end of the claim reach the disk in one write.
void grant(const Value& prize) {
    setClaim(nullptr);
    if (prize["type"].asText() == "coins")
        Connection::sendAddCoins(prize["count"].toInt());
    else if (prize["type"].asText() == "booster")
        Connection::addBooster(prize["id"].toInt(), prize["count"].toInt(), true);
}

} // namespace

Promise<Value> Connection::getDailyBonus(const Value& params) {
    const Value unanswered = claim();
    const Value offer = SeedPacksList::dailyBonus();
    if (const Value prize = offer["list"][offer["active"].toText()]; SeedPacksList::isDailyBonus()) {
        setClaim(Utils::extend({}, {prize}).set("day", offer["active"].toInt()));
        Saves::writeAllSaves();
    }

    const auto onReply = [unanswered](const Value& reply) {
        if (!reply["daily_bonus"].truthy())
            Log::i(CONNECTION_LOG, "Bonus Already Owned");
        grant(reply["daily_bonus"].truthy() ? reply["daily_bonus"] : claim().isObject() ? unanswered : Value());
    };
    return CommandPath::performServerCommand("accept_daily_bonus", params, CommandPath::EMULATOR_NO,
                                             {.onDone = onReply});
}

void DailyBonus::settleClaim(const Value& standing) {
    const Value claimed = claim();
    if (!claimed.isObject() || !standing.isObject())
        return;
    // Taken today, the cycle waits on that day; taken yesterday, it offers the next.
    const int day = claimed["day"].toInt();
    const int dayIfTaken = standing["time_unlock_bonus"].toNumber() > 0 ? day : day % DAYS + 1;
    grant(standing["active"].toInt() == dayIfTaken ? claimed : Value());
}

} // namespace game
