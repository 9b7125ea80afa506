// The made-up friends of the practice network. They have accounts like everybody else; this plays for them.
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "tools/server/game/GameServer.h"
#include "tools/server/game/Mail.h"

#include <algorithm>

namespace backend {
namespace {

namespace fs = std::filesystem;

constexpr int LOGIN_BONUS = 10; ///< coins, as the login buttons promise
constexpr int FIRST_OF_MIREL = 1001;
constexpr double LUCK = 0.25; ///< how far a score strays from a friend's skill
/// What comes on each day that the player does, each from another friend.
constexpr int DAILY_LETTERS[] = {Kind::ASK_LIFE, Kind::COIN, Kind::LIFE, Kind::GIFT, Kind::GIFT};
constexpr int FIRST_WITH_GIFTS = 1003; ///< before that level the game counts gifts, but does not list them

/// Those who play, or those who do not; none unless the command is the practice player's.
std::vector<Value> friendsOf(const Command& command, bool whoPlay = true) {
    const std::string file = readFile(fs::path(command.settings.dataFolder) / "practice/people.json").value_or("");
    std::vector<Value> friends;
    bool isPracticePlayer = false;
    for (const Value& person : eng::tryParseJson(file).value_or(Value()).items()) {
        if (person["me"].truthy())
            isPracticePlayer = person["id"] == command.userId;
        else if (person.has("mirel_level") == whoPlay)
            friends.push_back(person);
    }
    return isPracticePlayer ? friends : std::vector<Value>();
}

Value shippedLevels(const Settings& settings) {
    const eng::Zip pack(eng::toBytes(readFile(fs::path(settings.dataFolder) / "config/config.zip").value()));
    return eng::parseJson(pack.text("config/levels_android.json").value());
}

/// The same on every day, and between the level's first star and a little beyond its third.
int scoreOf(const Value& person, int level, const Value& description) {
    const Value stars = description["scoreTargets"];
    constexpr int STEPS = 11;
    const double luck = (person["id"].toInt() * 7 + level * 5) % STEPS * 2.0 / (STEPS - 1) - 1;
    const double share = std::max(0.0, person["skill"].toNumber() + luck * LUCK);
    const double percent = stars[0].toNumber() + share * (stars[2].toNumber() - stars[0].toNumber());
    return Value(description["gameType"] == "domino" ? percent * description["victoryScore"].toNumber() / 100 : percent)
        .toInt();
}

Value saveOf(const Value& person, const Value& levels) {
    Value won = Value::list();
    for (const auto& [key, description] : levels.entries())
        if (const int level = Value(key).toInt();
            level < person[level < FIRST_OF_MIREL ? "level" : "mirel_level"].toInt())
            won.push(Value::object({{"level_id", level}, {"score", scoreOf(person, level, description)}}));
    return Value::object({{"user", Value::object({{"level", person["level"]}, {"mirel_level", person["mirel_level"]}})},
                          {"levels", won}});
}

bool hasLetter(const Value& account, const std::string& sender, int kind) {
    return std::ranges::any_of(account["mail"].items(), [&](const Value& letter) {
        return letter["user_id"] == sender && letter["request_id"] == kind;
    });
}

/// Whoever has found an invitation in their mail joins, once, and says so anew every day until the player has taken
/// the coins: what was promised does not run out.
void joinInvited(Command& command) {
    Value joined = command.account["joined"].orElse(Value::object());
    for (const Value& person : friendsOf(command, false)) {
        const std::string id = person["id"].toText();
        const bool writes = joined.has(id) ? hasLetter(command.account, id, Kind::JOINED)
                                           : hasLetter(command.accounts.of(id), command.userId, Kind::INVITATION);
        if (!writes)
            continue;
        joined.set(id, true);
        deliver(command.account, id, Kind::JOINED, {}, command.now);
    }
    command.account.set("joined", joined);
}

void writeDailyLetters(Command& command, const std::vector<Value>& friends) {
    const int64_t today = command.dayOf(command.now);
    if (command.account["written_to"].toInt64() == today)
        return;
    command.account.set("written_to", today);
    joinInvited(command);
    const bool getsGifts = command.account["save"]["user"]["mirel_level"].toInt() >= FIRST_WITH_GIFTS;
    for (size_t turn = today; const int kind : DAILY_LETTERS)
        if (kind != Kind::GIFT || getsGifts)
            deliver(command.account, friends[turn++ % friends.size()]["id"].toText(), kind,
                    Value::object({{"value", 1}}), command.now);
}

/// The coins and the mark "SOCUID" reach the device's save together, so a reply that is lost costs nothing.
void payLoginBonus(Command& command) {
    Value user = command.account["save"]["user"];
    if (!user.isObject() || user["SOCUID"].truthy())
        return;
    user.set("SOCUID", command.userId).set("coins", user["coins"].toNumber() + LOGIN_BONUS);
    Value told = command.reply["user"].orElse(Value::object());
    command.reply.set("user", told.set("SOCUID", user["SOCUID"]).set("coins", user["coins"]));
}

void welcome(Command& command) {
    const std::vector<Value> friends = friendsOf(command);
    if (friends.empty())
        return;
    Value levels = shippedLevels(command.settings), vips = Value::list();
    for (const Value& person : friends) {
        command.accounts.of(person["id"].toText()).set("save", saveOf(person, levels));
        if (person["vip"].truthy())
            vips.push(Value::object({{"user_id", person["id"]}}));
    }
    command.reply.set("vip_friends", vips);
    writeDailyLetters(command, friends);
    payLoginBonus(command);
}

/// No client ever fetches its mail, so the lives come with the reply.
void answerRequestForLives(Command& command) {
    if (command.params["request_id"].toInt() != Kind::ASK_LIFE)
        return;
    const std::vector<std::string> asked = command.idsIn("uids");
    for (const Value& person : friendsOf(command)) {
        if (std::ranges::count(asked, person["id"].toText()) == 0)
            continue;
        deliver(command.account, person["id"].toText(), Kind::LIFE, Value::object({{"value", 1}}), command.now);
        tellMail(command);
    }
}

} // namespace

void addPracticeFriends(GameServer& server) {
    server.on("auth", welcome);
    server.on("request_friends", answerRequestForLives);
}

} // namespace backend
