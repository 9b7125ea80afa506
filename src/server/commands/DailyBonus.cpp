#include "server/commands/DailyBonus.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"

namespace game {
namespace {

// In the save.
constexpr const char* CLAIM = "daily_bonus_claim";  ///< {day, time, type, id, count}
constexpr const char* GRANTED = "daily_bonus_date"; ///< days since 1970, of the last one that the account has got
constexpr double SECONDS_PER_DAY = 86'400;

/// Of the game server, which decides on its days. The device's clock may be wrong by days, and corrected later.
struct DayClock {
    double ahead = 0; ///< seconds, of the device's

    static double now() { return ServerClock::getLocalUnixTime() + runState<DayClock>().ahead; }
};

int dateOf(double time) {
    return Value(time / SECONDS_PER_DAY).toInt();
}

Value claim() {
    return Saves::load("", false)[CLAIM];
}

void setClaim(const Value& prize) {
    Saves::save(Value::object({{CLAIM, prize}}));
}

/// Whether the server's record of the cycle still speaks of the very day that was claimed.
bool isFor(const Value& claimed, const Value& standing) {
    return standing.isObject() && standing["active"].toInt() == claimed["day"].toInt() &&
           DayClock::now() - claimed["time"].toNumber() < SECONDS_PER_DAY;
}

void grant(const Value& prize, int date) {
    const Saves::Together together;
    setClaim(nullptr);
    if (prize["type"].asText() == "coins")
        Connection::sendAddCoins(prize["count"].toInt());
    else if (prize["type"].asText() == "booster")
        Connection::addBooster(prize["id"].toInt(), prize["count"].toInt(), true);
    // The server gives no other for this day, so the player's other devices know it only from the save.
    if (prize.truthy()) {
        Saves::save(Value::object({{GRANTED, date}}));
        Connection::queueSendSave();
    }
}

} // namespace

Promise<Value> Connection::getDailyBonus(const Value& params) {
    const Value unanswered = claim();
    const Value offer = SeedPacksList::dailyBonus();
    if (const Value prize = offer["list"][offer["active"].toText()]; SeedPacksList::isDailyBonus()) {
        setClaim(Utils::extend({}, {prize}).set("day", offer["active"].toInt()).set("time", DayClock::now()));
        Saves::writeAllSaves();
    }

    const auto onReply = [unanswered, date = dateOf(DayClock::now())](const Value& reply) {
        const Value prize = reply["daily_bonus"];
        if (!prize.truthy())
            Log::i(CONNECTION_LOG, "Bonus Already Owned");
        if (claim().isObject() && !isFor(unanswered, prize))
            grant(unanswered, dateOf(unanswered["time"].toNumber()));
        grant(prize, date);
    };
    // First the save: should the account have gone on elsewhere, its own takes the place of this one before the prize
    // is in it, and not after.
    if (!CurrentNetwork::isNO())
        sendSaveToServer();
    return CommandPath::performServerCommand("accept_daily_bonus", params, CommandPath::EMULATOR_NO,
                                             {.onDone = onReply});
}

void DailyBonus::settleClaim(const Value& login) {
    // A reply that was on its way while the machine slept tells no time.
    if (const double sentAt = login["timestamp"].toNumber(); sentAt > 0)
        runState<DayClock>().ahead = sentAt - ServerClock::getLocalUnixTime();
    const Value claimed = claim(), standing = login["daily_bonus"];
    if (!claimed.isObject() || !standing.isObject())
        return;
    // Once the day has passed nobody can tell whether the request arrived, and its prize cannot be taken again.
    const bool isStillOffered = isFor(claimed, standing) && standing["time_unlock_bonus"].toNumber() <= 0;
    const int date = dateOf(claimed["time"].toNumber());
    const bool hasOtherDeviceGot = Saves::load("", false)[GRANTED].toInt() == date;
    grant(isStillOffered || hasOtherDeviceGot ? Value() : claimed, date);
}

} // namespace game
