#include "server/replies/UserMerge.h"

#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "server/ConnectionState.h"
#include "state/ServerClock.h"

#include <algorithm>

namespace game {
namespace {

enum class Rule {
    Set,     ///< when true-valued, as it is
    Logged,  ///< the same, with a line in the log
    Present, ///< whatever its value
    Integer, ///< when a number other than 0
    Count,   ///< the same, and never below 0
    Coins,   ///< the same, unless a command that adds coins is under way
    Paid,    ///< when true-valued, for a player who never paid
};

constexpr std::pair<const char*, Rule> FIELDS[] = {
    {"level", Rule::Integer},
    {"life", Rule::Count},
    {"mirel_level", Rule::Integer},
    {"my_time", Rule::Set},
    {"level_played", Rule::Set},
    {"coins", Rule::Coins},
    {"SOCUID", Rule::Set},
    {"user_id", Rule::Set},
    {"map_tutorial", Rule::Present},
    {"is_paid", Rule::Paid},
    {"spend_condition", Rule::Set},
    {"play_time_bonus", Rule::Logged},
    {"play_move_bonus", Rule::Logged},
    {"life_restore_time_reduction", Rule::Set},
    {"first_vip", Rule::Set},
    {"first_vip_duration", Rule::Count},
    {"register_time_sec", Rule::Set},
    {"life_restored_sec", Rule::Set},
    {"ab_test_mob", Rule::Present},
    {"purchases", Rule::Set},
};

/// Numbers may arrive as texts. A text that spells none must not become a 0 in the save.
bool isSetNumber(const Value& value) {
    return value.truthy() && (value.isNumber() || parseNumber(value.asText()));
}

/// What the save's field becomes; undefined when it stays.
Value merged(const char* field, Rule rule, const Value& from, const Value& user) {
    const Value value = from[field];
    switch (rule) {
    case Rule::Present: return value;
    case Rule::Logged:
        if (value.truthy())
            Log::i(CONNECTION_LOG, "Response User", field, value);
        [[fallthrough]];
    case Rule::Set: return value.truthy() ? value : Value();
    case Rule::Paid: return value.truthy() && user[field].toInt() == User::UNPAID ? value : Value();
    case Rule::Integer: return isSetNumber(value) ? value.toInt() : Value();
    case Rule::Coins:
        if (User::lockUpdateUserCoins())
            return {};
        [[fallthrough]];
    case Rule::Count: return isSetNumber(value) ? std::max(value.toInt(), 0) : Value();
    }
    return {};
}

/// Sets the start of the refill period so that the wait is what the reply says. A reply that has come further than the
/// save knows better when that was.
void deriveLifeTime(const Value& reply, const Value& save) {
    const Value from = reply["user"];
    const bool replyIsAhead = save["levels"].size() < reply["levels"].size();
    const double elapsed = Lives::refillPeriod() - from["life_restored_sec"].toNumber();
    save["user"].set("life_time", replyIsAhead && from["life_time"].truthy()
                                      ? from["life_time"]
                                      : Value(ServerClock::getUnixTime() - elapsed).toInt64());
}

} // namespace

void UserMerge::merge(const Value& reply, const Value& save) {
    const Value from = reply["user"];
    Value user = save["user"];
    for (const auto& [field, rule] : FIELDS)
        if (Value value = merged(field, rule, from, user); !value.isUndefined())
            user.set(field, value.copy());

    if (from["life_restored_sec"].truthy())
        deriveLifeTime(reply, save);
}

void UserMerge::setCountry(const std::string& country) {
    player().country = country;
    const Value save = Saves::load("", false);
    save["user"].set("country", country);
    Saves::save(save);
}

void UserMerge::addCoins(Value user, double count) {
    user.set("coins", std::max(Value(user["coins"].toInt() + count).toInt(), 0));
}

void UserMerge::markPayer(Value user, bool alsoModel) {
    if (user["is_paid"].toInt() == User::UNPAID)
        user.set("is_paid", User::PAID_NEW);
    if (alsoModel && player().is_paid == User::UNPAID)
        player().is_paid = User::PAID_NEW;
}

} // namespace game
