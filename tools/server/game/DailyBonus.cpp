#include "tools/server/game/GameServer.h"

#include <algorithm>

namespace backend {
namespace {

struct Prize {
    const char* type;
    int id;
    int count;

    Value record() const { return Value::object({{"type", type}, {"id", id}, {"count", count}}); }
};
constexpr Prize PRIZES[] = {
    {"coins", 0, 10}, {"booster", 17, 1}, {"coins", 0, 20}, {"booster", 19, 1}, {"coins", 0, 50}};
constexpr int DAYS = std::size(PRIZES);

/// Where a player stands in the cycle. A day that is missed starts it again, and so does one that has not come yet: the
/// clock was wrong then.
struct Standing {
    explicit Standing(const Command& command) {
        const Value last = command.account["daily_bonus"];
        const int64_t daysSince = command.dayOf(command.now) - command.dayOf(last["taken"].toInt64());
        taken = last.isObject() && daysSince == 0;
        if (taken)
            day = std::clamp(last["day"].toInt(), 1, DAYS);
        else if (daysSince == 1)
            day = std::clamp(last["day"].toInt(), 0, DAYS) % DAYS + 1;
        number = std::max(last["number"].toInt(), command.account["save"]["daily_bonus_number"].toInt());
    }

    int number; ///< of the last one that was taken, on any day
    int day = 1;
    bool taken;
};

Value recordOf(const Command& command) {
    const Standing today(command);
    Value list = Value::object();
    for (int day = 1; day <= DAYS; ++day)
        list.set(std::to_string(day), PRIZES[day - 1].record());
    const int64_t wait = today.taken ? DAY_SECONDS - command.localTime(command.now) % DAY_SECONDS : 0;
    return Value::object(
        {{"list", list}, {"active", today.day}, {"number", today.number}, {"time_unlock_bonus", wait}});
}

/// The login's record, as the player sees it until the prize is taken.
void show(Command& command) {
    const Value record = recordOf(command);
    command.account.set("daily_bonus_shown", record["active"]);
    command.reply.set("daily_bonus", record);
}

/// The client grants whatever prize this reply names, so one that was taken gets no record at all. The prize is the one
/// that was shown, also when the day has changed since. The number of the last one before it tells whether an earlier
/// request has arrived.
void take(Command& command) {
    Standing today(command);
    command.reply.set("daily_bonus_taken", today.number);
    if (today.taken)
        return;
    today.day = std::clamp(command.account["daily_bonus_shown"].orElse(today.day).toInt(), 1, DAYS);
    command.account.set("daily_bonus",
                        Value::object({{"day", today.day}, {"taken", command.now}, {"number", today.number + 1}}));
    command.account.remove("daily_bonus_shown");
    Value record = recordOf(command);
    for (const auto& [field, value] : PRIZES[today.day - 1].record().entries())
        record.set(field, value);
    command.reply.set("daily_bonus", record);
}

} // namespace

void addDailyBonus(GameServer& server) {
    server.on("auth", show);
    server.on("accept_daily_bonus", take);
}

} // namespace backend
