// The start and the end of a level, and the lives that are at stake in it.
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/Game.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "server/purchases/Goods.h"
#include "server/replies/ReplyMerge.h"
#include "social/friends/FriendsManager.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"

#include <algorithm>
#include <set>

namespace game {
namespace {

constexpr const char* SECURED_WIN = "secured_win";
// The house that ends the map tutorial brings one more life.
constexpr int LIVES_BEFORE_HOUSE = 3;
constexpr int LIVES_WITH_HOUSE = 4;

Value fieldsOf(const Value& user, std::initializer_list<const char*> names) {
    Value fields = Value::object();
    for (const char* name : names)
        fields.set(name, user[name]);
    return fields;
}

/// Moves the player on when this was the next level of its world. False for one that the player has not reached.
bool countWin(Value user, int id) {
    for (const char* world : {"level", "mirel_level"}) {
        if (user[world].toInt() == id) {
            user.set(world, id + 1.0);
            return true;
        }
    }
    return id < user["level"].toInt() || (id >= LocationList::FIRST_MIREL_LEVEL && id < user["mirel_level"].toInt()) ||
           id >= LocationList::MINE_RANK;
}

void returnLife(Value user, int maximum, bool wasTaken) {
    if (wasTaken)
        user.set("life", std::min<double>(user["life"].toInt() + 1.0, maximum));
    if (user["life"].toInt() == maximum)
        user.set("my_time", 0).set("life_restored_sec", 0);
}

/// The life that was held in reserve is lost, and only now begins to come back.
void startRefill(Value user) {
    user.set("life_time", ServerClock::getUnixTime()).set("life_restored_sec", Lives::refillPeriod());
}

/// A login may have replaced who has paid since the level began.
bool hasPaid(const std::string& account) {
    const std::set<std::string>& payers = connectionState().levelPayers;
    return payers.empty() ? Accounts::isCurrent(account) : payers.contains(account);
}

/// Where a win counts. The player may not have come as far as who has paid. And what is won after a start that has
/// missed the login is there at the next one.
std::set<std::string> accountsOfWin() {
    std::set<std::string> accounts = connectionState().levelPayers;
    accounts.insert(Accounts::missed());
    std::erase_if(accounts, [](const auto& other) { return other.empty() || !Accounts::hasSave(other); });
    accounts.insert(Accounts::current());
    return accounts;
}

bool getsLifeBack(const std::string& account) {
    const bool hasAmulet = Accounts::isCurrent(account) && UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE);
    return hasPaid(account) && !hasAmulet;
}

/// What the level gives besides, for the first win.
Goods securedGoods(const std::string& account) {
    return Goods::fromRecord(Saves::load(account, false)[SECURED_WIN]["goods"]);
}

bool isFirstWin(const std::string& account, int id) {
    const Value save = Saves::load(account, false);
    const auto isWin = [id](const Value& record) {
        return record["level_id"].toInt() == id && record["win_count"].toInt() > 0;
    };
    return countWin(save["user"], id) && std::ranges::none_of(save["levels"].items(), isWin);
}

void recordWinFor(const std::string& account, int id, int score, int stars, bool returnsLife, const Goods& goods) {
    Value save = Saves::load(account, false);
    save.set(SECURED_WIN, nullptr);
    if (countWin(save["user"], id)) {
        Log::i(CONNECTION_LOG, "Win Added To Save", account, id);
        returnLife(save["user"], Saves::getUserMaxLivesFromSave(save), returnsLife);
        for (const char* field : {"levels", "user_boosters"})
            if (!save[field].isList())
                save.set(field, Value::list());
        UserLevels::addLevelWinTo(save["levels"], id, score, stars);
        goods.addTo(save);
    }
    Saves::save(save, account);
}

/// What the save holds of craft items, without these.
Value resourcesBut(const std::set<std::string>& ids) {
    Value others = Value::list();
    for (const Value& item : Saves::load("", false)["resources"].items())
        if (!ids.contains(item["id"].toText()))
            others.push(item);
    return others;
}

} // namespace

void Connection::startLevel(const Value& amulets, OnDone onDone, OnError onError, Object* owner) {
    Log::i(concat(CONNECTION_LOG, "::startLevel - Command Level Start"));
    EventManager::dispatch(GameEvent(GameEvent::GAME_START_LEVEL));
    connectionState().levelPayers = {Accounts::current()};
    Value params = Value::object();
    if (!amulets.isNone())
        params.set("amulets", join(amulets.keys(), ","));
    CommandPath::performServerCommand("new_game", params, CommandPath::EMULATOR_ONLY,
                                      {onDone.ownedBy(owner), onError.ownedBy(owner)});
}

void Connection::secureWin(int id, int score, int stars, const std::vector<int>& boosters) {
    for (const std::string& account : accountsOfWin()) {
        countSecuredWin(account); // one that an earlier run has left there
        const Goods goods{.boosters = isFirstWin(account, id) ? boosters : std::vector<int>()};
        Saves::save(Value::object({{SECURED_WIN, Value::object({{"level", id},
                                                                {"score", score},
                                                                {"stars", stars},
                                                                {"has_paid", getsLifeBack(account)},
                                                                {"goods", goods.record()}})}}),
                    account);
    }
}

void Connection::countSecuredWin(const std::string& account) {
    const Value win = Saves::load(account, false)[SECURED_WIN];
    if (win.isObject())
        recordWinFor(account, win["level"].toInt(), win["score"].toInt(), win["stars"].toInt(),
                     win["has_paid"].truthy(), securedGoods(account));
}

void Connection::endGame(int id, int score, int success, OnDone onDone, int stars) {
    Log::i(concat(CONNECTION_LOG, "::endGame - level = ", id, " | score = ", score, " | success = ", success,
                  " | stars = ", stars));
    const bool won = success == Game::END_GAME_WIN;
    UserBoosters::clearVirtualBooster();

    const Value save = Saves::load();
    Value user = save["user"];
    const int maximum = Saves::getUserMaxLivesFromSave(save);
    user.set("max_lifes", maximum);
    if (user["mirel_level"].toInt() < LocationList::FIRST_MIREL_LEVEL) {
        Log::e(concat(CONNECTION_LOG, "::endGame - wrong mirel_level = "), user["mirel_level"]);
        user.set("mirel_level", LocationList::FIRST_MIREL_LEVEL);
    }
    if (!won && hasPaid(Accounts::current()) && user["life"].toInt() == maximum - 1)
        startRefill(user);
    Saves::save(Value::object({{"user", user}}));
    if (won)
        for (const std::string& account : accountsOfWin())
            recordWinFor(account, id, score, stars, getsLifeBack(account),
                         Accounts::isCurrent(account) ? Goods() : securedGoods(account)); // who is there has it
    connectionState().levelPayers.clear();
    ReplyMerge::mergeUser(fieldsOf(Saves::load("", false)["user"], {"life", "life_restored_sec", "level"}));

    if (const SocApiUser* me = player().socData(); won && me)
        FriendsManager::instance().addTopScore(id, me->network_id, score);

    guarded(onDone);
    if (won)
        sendSaveToServer();
}

void Connection::loadLevelTopResults(int levelID) {
    const auto withoutFriends = [levelID] {
        processResponseObject(Value::object({{"new_game", Value::object({{"id", levelID}, {"top", nullptr}})}}), true);
    };
    const auto askServer = [levelID, withoutFriends] {
        const std::string friends = join(FriendsManager::instance().appFriendsHash().getKeys(), ",");
        const auto onReply = [withoutFriends](const std::string& reply) {
            if (!ReplyMerge::parseResponse(reply))
                withoutFriends();
        };
        CommandPath::sendCommand("level_top", Value::object({{"level", levelID}, {"friends_list", friends}}), onReply,
                                 withoutFriends);
    };
    checkSocialNetworkAvailable().then(askServer, withoutFriends);
}

void Connection::openLocation() {
    Log::i(CONNECTION_LOG, "Open Location", CurrentNetwork::network());
    if (!CurrentNetwork::isNO())
        CommandPath::sendAndMerge("open_location");
}

void Connection::openAllLevels3Star() {
    CommandPath::sendAndMerge("open_all_3");
}

void Connection::addLives(int count) {
    const Value save = Saves::load();
    Value user = save["user"];
    const int maximum = std::max(player().max_life(), Saves::getUserMaxLivesFromSave(save));
    user.set("max_lifes", maximum);
    if (Lives::isReserved(user["life"].toInt(), maximum)) {
        Log::w(CONNECTION_LOG, "Abort Add Lives User In Game");
    } else if (count > 0) {
        Log::i(CONNECTION_LOG, "Add Lives To User", count);
        user.set("life", user["life"].toNumber() + count);
    }
    if (user["life"].toNumber() >= maximum)
        Lives::fill(user, maximum);
    Saves::save(Value::object({{"user", user}}));
    ReplyMerge::mergeUser(user);
}

void Connection::checkUserLife() {
    Log::i(CONNECTION_LOG, "Check User Life");
    ReplyMerge::mergeUser(fieldsOf(Saves::load()["user"], {"life", "life_restored_sec"}));
}

void Connection::beginMapTutor() {
    UserCraftItems::clear();
    // The tour shows how logs are won and a house is built. The save keeps those that the player has already.
    UserCraftItems::setList(resourcesBut({UserCraftItems::HOUSE_ID, UserCraftItems::TYPE_LOGS}));
}

void Connection::saveMapTutor() {
    const int life = Saves::load("", false)["user"]["life"].toInt();
    const Value user = Value::object({{"max_life", LIVES_WITH_HOUSE},
                                      {"life", life == LIVES_BEFORE_HOUSE ? LIVES_WITH_HOUSE : life},
                                      {"map_tutorial", false}});
    Value resources = resourcesBut({UserCraftItems::HOUSE_ID});
    resources.push(Value::object({{"id", UserCraftItems::HOUSE_ID}, {"count", 1}}));
    processResponseObject(Value::object({{"user", user}, {"resources", resources}}), true);
}

} // namespace game
