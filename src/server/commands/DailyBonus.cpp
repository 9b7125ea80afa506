#include "server/commands/DailyBonus.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "state/CurrentNetwork.h"

namespace game {
namespace {

// In the save. The server numbers the bonuses that an account takes, so neither days nor clocks matter here.
constexpr const char* CLAIM = "daily_bonus_claim";    ///< {number, type, id, count}
constexpr const char* GRANTED = "daily_bonus_number"; ///< of the last one that the account has got

Value claim() {
    return Saves::load("", false)[CLAIM];
}

void setClaim(const Value& prize) {
    Saves::save(Value::object({{CLAIM, prize}}));
}

/// Once, whoever brings it: the answer, the claim to it, or another of the player's devices.
void grant(const Value& prize) {
    const Saves::Together together;
    setClaim(nullptr);
    const int number = prize["number"].toInt();
    if (!prize.truthy() || (number > 0 && number <= Saves::load("", false)[GRANTED].toInt()))
        return;
    if (prize["type"].asText() == "coins")
        Connection::sendAddCoins(prize["count"].toInt());
    else if (prize["type"].asText() == "booster")
        Connection::addBooster(prize["id"].toInt(), prize["count"].toInt(), true);
    // The server gives no other for this day, so the player's other devices know it only from the save.
    Saves::save(Value::object({{GRANTED, number}}));
    Connection::queueSendSave();
}

} // namespace

Promise<Value> Connection::getDailyBonus(const Value& params) {
    const Value unanswered = claim();
    const Value offer = SeedPacksList::dailyBonus();
    if (const Value prize = offer["list"][offer["active"].toText()]; SeedPacksList::isDailyBonus()) {
        setClaim(Utils::extend({}, {prize}).set("number", offer["number"].toInt() + 1));
        Saves::writeAllSaves();
    }

    const auto onReply = [unanswered](const Value& reply) {
        const Value prize = reply["daily_bonus"];
        if (!prize.truthy())
            Log::i(CONNECTION_LOG, "Bonus Already Owned");
        // An earlier request without an answer has taken its prize only if the server has counted it.
        if (claim().isObject() && reply["daily_bonus_taken"].toInt() >= unanswered["number"].toInt())
            grant(unanswered);
        grant(prize);
    };
    // First the save: should the account have gone on elsewhere, its own takes the place of this one before the prize
    // is in it, and not after.
    if (!CurrentNetwork::isNO())
        sendSaveToServer();
    return CommandPath::performServerCommand("accept_daily_bonus", params, CommandPath::EMULATOR_NO,
                                             {.onDone = onReply});
}

void DailyBonus::settleClaim(const Value& login) {
    const Value claimed = claim(), standing = login["daily_bonus"];
    if (!claimed.isObject() || !standing.isObject())
        return;
    const bool hasArrived = standing["number"].toInt() >= claimed["number"].toInt();
    grant(hasArrived ? claimed : Value());
}

} // namespace game
