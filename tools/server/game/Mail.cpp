#include "tools/server/game/Mail.h"

#include "tools/server/game/GameServer.h"

#include <algorithm>

namespace backend {
namespace {

constexpr int64_t LETTER_SECONDS = 7 * 24 * 60 * 60;

/// What accepting a letter gives, by the kind of request. The other kinds ask for something.
Value rewardOf(int kind) {
    const auto reward = [](const char* type, int count) { return Value::object({{"type", type}, {"count", count}}); };
    switch (kind) {
    case Kind::LIFE:
    case Kind::THANKS: return reward("life", 1);
    case Kind::COIN: return reward("coins", 1);
    case Kind::GIFT: return reward("coins", 3);   // no life: a gift can be opened with full lives too
    case Kind::JOINED: return reward("coins", 5); // as the invitations promise
    default: return {};
    }
}

/// Also those that have run out. They stay until their sender writes again: the clock may have been ahead for once.
Value mailOf(Value account) {
    if (!account["mail"].isList())
        account.set("mail", Value::list());
    return account["mail"];
}

bool removeLetter(Value letters, const std::string& sender, int kind) {
    for (size_t index = 0; index < letters.size(); ++index)
        if (letters[index]["user_id"] == sender && letters[index]["request_id"] == kind)
            return letters.removeAt(index);
    return false;
}

void send(Command& command) {
    const int kind = Value(required(command.params, "request_id")).toInt();
    for (const std::string& receiver : command.idsIn("uids"))
        deliver(command.accounts.of(receiver), command.userId, kind, command.params, command.now);
}

/// The number of the last reward that the account's save contains.
int lastCredited(const Value& account) {
    return account["save"]["mail_receipt"].toInt();
}

/// A reply can be lost, so a reward is told again and again until a save has come that contains it.
void tellRewards(Command& command) {
    Value owed = Value::list();
    for (const Value& reward : command.account["owed"].items())
        if (reward["receipt"].toInt() > lastCredited(command.account))
            owed.push(reward);
    command.account.set("owed", owed);
    if (!owed.empty())
        command.reply.set("mail_rewards", owed);
}

void owe(Value account, Value reward) {
    const int64_t receipt = std::max<int64_t>(account["receipts"].toInt(), lastCredited(account)) + 1;
    account.set("receipts", receipt).set("owed", account["owed"].orElse(Value::list()));
    account["owed"].push(reward.set("receipt", receipt));
}

void accept(Command& command) {
    const int kind = Value(required(command.params, "request_id")).toInt();
    const bool wasThere = removeLetter(mailOf(command.account), required(command.params, "friend_id"), kind);
    if (const Value reward = rewardOf(kind); wasThere && reward.isObject())
        owe(command.account, reward);
}

} // namespace

void deliver(const Value& account, const std::string& sender, int kind, const Value& details, int64_t now) {
    Value letters = mailOf(account);
    removeLetter(letters, sender, kind);
    letters.push(Value::object({{"user_id", sender},
                                {"request_id", kind},
                                {"value", details["value"].toText()},
                                {"count", 1},
                                {"message", details["message"].toText()},
                                {"soc_request_id", details["soc_request_id"].toText()},
                                {"last_days_visit", 0},
                                {"exp_time", now + LETTER_SECONDS}}));
}

void tellMail(Command& command) {
    Value letters = Value::list();
    for (const Value& letter : command.account["mail"].items())
        if (letter["exp_time"].toInt64() > command.now)
            letters.push(letter);
    command.reply.set("mail_in", letters);
}

void addMail(GameServer& server) {
    server.on("request_friends", send);
    server.on("accept", accept);
    for (const char* act : {"auth", "accept"}) {
        server.on(act, tellMail);
        server.on(act, tellRewards);
    }
}

} // namespace backend
