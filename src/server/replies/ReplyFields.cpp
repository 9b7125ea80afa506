#include "server/replies/ReplyFields.h"

#include "core/events/EventManager.h"
#include "core/events/MapMineEvent.h"
#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/actions/Actions.h"
#include "player/actions/ActionsBoosters.h"
#include "player/actions/PackManager.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "server/commands/Rewards.h"
#include "server/replies/UserMerge.h"
#include "social/friends/FriendsHelper.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "social/mail/UserMail.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"

#include <algorithm>
#include <span>

namespace game {
namespace {

struct Field {
    std::string_view name;
    void (*take)(const Value& value);
};

void announce(const char* type, const Value& param = {}) {
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(type, param));
}

void warnUnused(const char* field) {
    Log::w(concat(CONNECTION_LOG, "::processResponseObject - ", field, " no functional"));
}

void takeBoosters(const Value& entries) {
    if (!UserBoosters::needUpdate())
        UserBoosters::updateFromArray(entries);
}

void takeFriendsLevels(const Value& entries) {
    FriendsHelper::setLevelDataForAppFriendsBy(entries);
    announce(NetworkEvent::FRIENDS_LIST_DATA);
}

void takeCollectedFriends(const Value& ids) {
    FriendsHelper::setCollectedForAppFriendsBy(ids);
    announce(NetworkEvent::FRIEND_COLLECTED);
}

// A level's record is {id, top}. In its place a server may send false, or the text "no_life".

void takeTop(const Value& level) {
    if (level.isObject())
        FriendsManager::instance().setTopScoresByLevel(level["id"].toInt(), level["top"]);
}

void takeLevelData(const Value& level) {
    if (!level.isObject())
        return;
    const int id = level["id"].toInt();
    LevelParams::addLevelData(id, level);
    EventManager::call(Connection::UPDATE_LEADER_BOARD);
    FriendsManager::instance().setTopScoresByLevel(id, level["top"].isList() ? level["top"] : Value::list());
    announce(NetworkEvent::LEADERBOARD_UPDATE);
}

constexpr Field FIRST_PASS[] = {
    {"bonus_coins_pack", SeedPacksList::initFirstPurchaseList},
    {"collected_friends", takeCollectedFriends},
    {"curr_top", takeTop},
    {"daily_bonus", SeedPacksList::initDailyBonus},
    {"friends_jammed", [](const Value&) { warnUnused("friends_jammed"); }},
    {"friends_level", takeFriendsLevels},
    {"friends_list_actions", [](const Value& count) { player().friends_list_actions = count.toInt(); }},
    {"friends_lock", [](const Value& locks) { FriendsLock::instance().setList(locks); }},
    {"help_jammed_level", [](const Value& level) { player().haveHelpOnJammedLevel = level.toText(); }},
    {"instance", [](const Value& key) { connectionState().instanceSessionKey = toInt32(key.toNumber()); }},
    {"jammed_status", [](const Value&) { warnUnused("jammed_status"); }},
    {"levels", UserLevels::setLevels},
    {"lock_time", [](const Value& seconds) { LocationList::setOpenLocationTimer(seconds.toInt()); }},
    {"mail_in", [](const Value& mail) { UserMail::setInMail(Utils::toArray(mail)); }},
    {"mail_out", UserMail::setOutMail},
    {"mine_wheel_time",
     [](const Value& time) { EventManager::dispatch(MapMineEvent(MapMineEvent::WHEEL_SHOW, time)); }},
    {"next_top", takeTop},
    {"resources", UserCraftItems::setList},
    {"user", [](const Value&) { announce(NetworkEvent::UPDATE_USER, Saves::load()["user"]); }},
    {"user_boosters", takeBoosters},
    {"user_items", UserCraftItems::setListSoc},
    {"vip_friends", FriendsHelper::setVipForAppFriendsBy},
    {"wheel_mine", [](const Value& mines) { announce(NetworkEvent::WHEEL_MINE, mines); }},
};

constexpr Field SECOND_PASS[] = {
    {"country", [](const Value& country) { UserMerge::setCountry(country.toText()); }},
    {"friends_unlocks", LocationList::initFriendsUnlock},
    {"mail_rewards", Rewards::takeFromMail},
    {"my_time", [](const Value& seconds) { player().timeLeftForNewLife = seconds.toInt(); }},
    {"new_game", takeLevelData},
    {"new_hardcore_game", takeTop},
    {"pack_data", [](const Value& packs) { PackManager::instance().setData(packs); }},
    {Revision::FIELD, [](const Value&) { ActionsBoosters::recount(); }}, // only a whole save has one
    {"stock", Actions::setActions},
    {"wheel_prizes", [](const Value& prizes) { connectionState().wheelPrizes = prizes; }},
};

constexpr bool isInOrder(std::span<const Field> pass) {
    return std::is_sorted(pass.begin(), pass.end(), [](const Field& a, const Field& b) { return a.name < b.name; });
}
static_assert(isInOrder(FIRST_PASS) && isInOrder(SECOND_PASS));

void runPass(std::span<const Field> pass, const Value& reply) {
    for (const Field& field : pass) {
        if (!reply.has(field.name))
            continue;
        const std::int64_t start = nowMs();
        field.take(reply[field.name]);
        Log::n(CONNECTION_LOG, "Processed", field.name, "In", nowMs() - start, "ms");
    }
}

} // namespace

void ReplyFields::apply(const Value& reply) {
    runPass(FIRST_PASS, reply);
    runPass(SECOND_PASS, reply);
}

} // namespace game
