#include "player/User.h"

#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/time/AppTimer.h"
#include "engine/formats/Numbers.h"
#include "player/PlayerHost.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Lives.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <cmath>
#include <variant>

namespace game {
namespace {

constexpr double SECONDS_PER_DAY = 86400;
constexpr double RECENT_PURCHASE_DAYS = 3;

struct CurrentPlayer {
    Ref<User> record = make<User>();
    bool coinsLocked = false;
};

/// Where a key of a save's `user` goes: into a field, or through a setter.
struct Property {
    std::string_view key;
    std::variant<int User::*, std::uint32_t User::*, std::int64_t User::*, bool User::*, std::string User::*,
                 void (User::*)(int)>
        target;
};

const Property PROPERTIES[] = {
    {"coins", &User::setCoins},
    {"life", &User::setLife},
    {"life_restored_sec", &User::setLifeRestoredSec},
    {"level", &User::setLevel},
    {"mirel_level", &User::setMirelLevel},
    {"user_id", &User::user_id},
    {"network_id", &User::network_id},
    {"country", &User::country},
    {"ab_test_mob", &User::ab_test_mob},
    {"register_time_sec", &User::register_time_sec},
    {"hero", &User::hero},
    {"is_paid", &User::is_paid},
    {"action_seeds", &User::action_seeds},
    {"play_move_bonus", &User::play_move_bonus},
    {"play_time_bonus", &User::play_time_bonus},
    {"craft_move_bonus", &User::craft_move_bonus},
    {"craft_time_bonus", &User::craft_time_bonus},
    {"isSplashShowed", &User::isSplashShowed},
    {"need_tutorial", &User::need_tutorial},
    {"map_tutorial", &User::map_tutorial},
    {"map_tutorial2", &User::map_tutorial2},
    {"haveHelpOnJammedLevel", &User::haveHelpOnJammedLevel},
    {"acceptedJammedHelp", &User::acceptedJammedHelp},
    {"acceptedJammedLevel", &User::acceptedJammedLevel},
    {"spend_condition", &User::spend_condition},
    {"first_vip", &User::first_vip},
    {"friends_list_actions", &User::friends_list_actions},
    {"life_restore_time_reduction", &User::life_restore_time_reduction},
    {"life_time", &User::life_time},
    {"my_time", &User::timeLeftForNewLife},
    {"timeLeftForNewLife", &User::timeLeftForNewLife},
    {"checkForLifeUpdate", &User::checkForLifeUpdate},
};

struct PropertyWriter {
    void operator()(int User::*field) const { user.*field = value.toInt(); }
    void operator()(std::uint32_t User::*field) const { user.*field = toUint32(value.toNumber()); }
    void operator()(std::int64_t User::*field) const { user.*field = value.toInt64(); }
    void operator()(bool User::*field) const { user.*field = value.truthy(); }
    void operator()(std::string User::*field) const { user.*field = value.toText(); }
    void operator()(void (User::*setter)(int)) const { (user.*setter)(value.toInt()); }

    User& user;
    const Value& value;
};

/// A world whose last level is not known yet has no end.
int cappedAt(int level, int finalLevel) {
    return finalLevel > 0 ? std::min(level, finalLevel) : level;
}

} // namespace

User& player() {
    return *runState<CurrentPlayer>().record;
}

void replacePlayer() {
    // The change of network may have begun inside one of the old record's calls.
    std::exchange(runState<CurrentPlayer>().record, make<User>())->keepForTurn();
}

void User::updateFromObject(const Value& user) {
    if (!user.isObject())
        return;
    if (user.has("life_restored_sec"))
        setLifeRestoredSec(user["life_restored_sec"].toInt());
    for (const Value::Entry& entry : user.entries()) {
        if (entry.key == "ab_test_mob" && entry.value.isNone())
            continue;
        if (entry.key == "max_life")
            _events->queue(GameEvent::GAME_LIFE_CHANGED);
        const Property* property = std::find_if(std::begin(PROPERTIES), std::end(PROPERTIES),
                                                [&](const Property& known) { return known.key == entry.key; });
        if (property != std::end(PROPERTIES))
            std::visit(PropertyWriter{*this, entry.value}, property->target);
    }
    _events->send();
}

void User::setCoins(int coins) {
    if (lockUpdateUserCoins()) {
        Log::i("[User]", "Abort Update Coins Locked By Connection");
        return;
    }
    _coins.setValue(coins);
    _events->queue(GameEvent::GAME_COINS_CHANGED);
    if (coins <= 0)
        playerHost().coinsNoneLeft();
}

bool User::lockUpdateUserCoins() {
    return runState<CurrentPlayer>().coinsLocked;
}

void User::setLockUpdateUserCoins(bool locked) {
    runState<CurrentPlayer>().coinsLocked = locked;
}

void User::setLife(int life) {
    _life.setValue(life);
    _events->queue(GameEvent::GAME_LIFE_CHANGED);
}

int User::max_life() const {
    return Lives::baseMaximum("[User]") + UserCraftItems::getBonus("max_life");
}

void User::setLifeRestoredSec(int seconds) {
    if (seconds == _lifeRestoredSec)
        return;
    _lifeRestoredSec = seconds;
    _lifeRestoredAtMs = appTimer();
    _events->queue(GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED);
}

int User::lifeRestoreRemainingTime() const {
    return toInt32(std::max(0.0, std::ceil(_lifeRestoredSec - (appTimer() - _lifeRestoredAtMs) / 1000.0)));
}

void User::setLevel(int level) {
    if (level == _level)
        return;
    _level = cappedAt(level, LocationList::finalLevel());
    _events->queue(GameEvent::USER_LEVEL_UPDATE);
}

void User::setMirelLevel(int level) {
    constexpr int OFFSET = LocationList::LEVELS_OFFSET;
    const int reached = cappedAt(level < OFFSET ? OFFSET + 1 : level, LocationList::finalLevelMirelWorld());
    if (_mirelLevel > OFFSET && _mirelLevel < reached)
        _mirelWorldLevelUp = true;
    _mirelLevel = reached;
}

std::string User::modePayer() const {
    return is_paid == PAID ? "paid" : "paid_new";
}

int User::is_crosspromo_paid() const {
    if (is_paid != PAID && is_paid != PAID_NEW)
        return 1;
    const double lastPurchase =
        SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_CROSSPROMO_PURCHASE).toNumber();
    if (lastPurchase <= 0)
        return 2;
    return dayAfterSomeTime(lastPurchase) <= RECENT_PURCHASE_DAYS ? 3 : 4;
}

void User::buyActionSeedPack() {
    action_seeds = 1;
    SeedPacksList::setBigActionPack(false);
}

bool User::hasABtest(std::initializer_list<std::string_view> markers) const {
    return std::empty(markers) ? !ab_test_mob.empty() : std::ranges::count(markers, ab_test_mob) > 0;
}

double User::dayAfterSomeTime(double serverSeconds) {
    // Also back: the clock may have been ahead at that time.
    return std::abs(ServerClock::getUnixTime() - serverSeconds) / SECONDS_PER_DAY;
}

} // namespace game
