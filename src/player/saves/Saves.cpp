#include "player/saves/Saves.h"

#include "core/log/Log.h"
#include "core/time/DateUtil.h"
#include "core/util/Texts.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "player/model/Supply.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Accounts.h"
#include "player/saves/Lives.h"
#include "player/saves/SaveCache.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <array>
#include <set>

namespace game {
namespace {

/// Lowest first. A player who logs in to a higher network brings the progress along.
constexpr std::array<std::string_view, 4> NETWORK_RANKS = {CurrentNetwork::NO, CurrentNetwork::ADV,
                                                           CurrentNetwork::GAME_SERVICE, CurrentNetwork::FBMOBILE};

/// Its `life_time` lies far back, so that the next load fills all lives.
constexpr std::string_view NEW_SAVE = R"({
    "user": {
        "user_id": "", "level": 1, "mirel_level": 1001, "coins": 50, "is_paid": 0, "hero": 0,
        "life": 3, "max_life": 3, "life_time": 1357905656, "my_time": 1800,
        "isSplashShowed": false, "spend_condition": false, "ab_test_mob": "",
        "play_move_bonus": 0, "play_time_bonus": 0, "life_restore_time_reduction": 0,
        "reserv_life": 0, "ban_time": 0, "register": 0, "fps": 0
    },
    "user_boosters": [], "levels": [], "resources": [],
    "var1": 3, "var2": 25, "next_roll_time": 0
})";

SaveCache& cache() {
    return runState<SaveCache>();
}

std::string orCurrent(const std::string& network) {
    return network.empty() ? CurrentNetwork::network() : network;
}

std::string saveNameOf(const std::string& account) {
    return Accounts::storeOf(orCurrent(account));
}

/// -1 for a network outside the ranks.
int rankOf(std::string_view network) {
    const auto found = std::ranges::find(NETWORK_RANKS, network);
    return found == NETWORK_RANKS.end() ? -1 : static_cast<int>(found - NETWORK_RANKS.begin());
}

/// Where a network without a save looks for one; itself when there is nowhere to look.
std::string lowerNetwork(const std::string& network) {
    const std::string previous = CurrentNetwork::old_network();
    const int rank = rankOf(network);
    if (rank < 0 || network == previous)
        return network;
    if (rank > rankOf(previous))
        return previous;
    return rank > 0 ? std::string(NETWORK_RANKS[rank - 1]) : network;
}

/// What a damaged save has lost of its player is as in a new one.
void completeUser(Value user) {
    if (user.has("level") && user.has("mirel_level") && user.has("coins"))
        return;
    for (const auto& [field, value] : Saves::createNewSave()["user"].entries())
        if (!user.has(field))
            user.set(field, value);
}

void ageBoosters(const Value& entries) {
    for (Value entry : entries.items())
        if (entry.isObject())
            Supply::in(entry).writeTo(entry);
}

/// The model speaks only for the current network: it is neither asked nor told about another one's lives. True when it
/// was told of more: the save must have these, too, or a level that nothing refills would take one from the old.
bool refillLives(const Value& save, bool isCurrent) {
    Value user = save["user"];
    const int maximum = std::max(isCurrent ? player().max_life() : 0, Saves::getUserMaxLivesFromSave(save));
    user.set("max_life", maximum);
    const int before = user["life"].toInt();
    Lives::catchUp(user, maximum);
    if (!isCurrent)
        return false;
    const int life = user["life"].toInt();
    // Together: with the new countdown alone, the life that has come back would show only at its end.
    if (life != before)
        player().setLife(life);
    if (life > before)
        player().setLifeRestoredSec(0); // a new wait has begun, also when it is as long as the last one was
    player().setLifeRestoredSec(user["life_restored_sec"].toInt());
    return life > before; // before the catalogs are there, the maximum is too low
}

/// Of several entries with one id, the last stays.
void removeDuplicateResources(Value resources) {
    std::set<std::string> seen;
    for (size_t index = resources.isList() ? resources.size() : 0; index-- > 0;) {
        const Value entry = resources[index];
        if (entry.isNone() || seen.insert(entry["id"].toText()).second)
            continue;
        Log::w("[Connection]", "Removed Duplicate Resource", entry["id"]);
        resources.removeAt(index);
    }
}

/// `visited` holds the networks that were found without a save on the way here.
Value loadCopy(const std::string& network, bool writeBack, std::set<std::string> visited = {}) {
    Value save = cache().get(saveNameOf(network)).copy();
    visited.insert(network);
    if (save["user"].isObject()) {
        completeUser(save["user"]);
        ageBoosters(save["user_boosters"]);
        writeBack |= refillLives(save, Accounts::isCurrent(network));
        removeDuplicateResources(save["resources"]);
    } else if (network == CurrentNetwork::NO || CurrentNetwork::network() == CurrentNetwork::NO ||
               visited.contains(lowerNetwork(network))) {
        save = Saves::createNewSave();
        writeBack = true;
    } else {
        save = loadCopy(lowerNetwork(network), false, visited);
    }
    if (!writeBack)
        return save;
    Saves::save(save, network);
    return save.copy();
}

/// Notes when the first save was made, and marks one that seems to be made before it.
void checkDeviceClock(const Value& save, Value changes) {
    const std::int64_t now = ServerClock::getLocalUnixTime();
    const Value firstSaved = save["localUnixTime"];
    if (!firstSaved.isNumber()) {
        changes.set("localUnixTime", now);
    } else if (firstSaved.toNumber() - Saves::MAX_TIME_BACK > now) {
        if (!save["cheater"].truthy())
            Log::w("[Connection]", "Cheater Detected! Last Save Time", DateUtil::getUtcString(firstSaved.toInt64()),
                   "Now", DateUtil::getUtcString(now));
        changes.set("cheater", true);
    }
}

} // namespace

Value Saves::load(const std::string& network, bool writeBack) {
    return loadCopy(orCurrent(network), writeBack);
}

Value Saves::getSaveObject(std::string_view path, const std::string& network, bool create) {
    const Value whole = load(network);
    if (path.empty())
        return whole;
    const std::vector<std::string_view> steps = split(path, '.');
    Value reached = whole;
    for (const std::string_view step : steps) {
        if (create && !reached[step].isObject())
            reached.set(step, Value::object());
        if (!reached.has(step))
            return nullptr;
        reached = reached[step];
    }
    if (create)
        save(Value::object().set(steps.front(), whole[steps.front()]), network);
    return reached;
}

int Saves::getUserMaxLivesFromSave(const Value& save) {
    std::vector<Value> owned;
    for (const Value& entry : save["resources"].items())
        if (entry["id"].truthy() && entry["count"].toNumber() != 0)
            owned.push_back(CraftResources::getResource(entry["id"]));
    return Lives::baseMaximum("[Connection]") + UserCraftItems::getBonus("max_life", owned);
}

void Saves::save(const Value& changes, const std::string& network) {
    const std::string name = saveNameOf(network);
    Value target = cache().get(name);
    checkDeviceClock(target, changes);
    for (const auto& [field, value] : changes.entries())
        target.set(field, value);
    cache().markChanged(name);
}

bool Saves::writeAllSaves() {
    return cache().writeAll();
}

Saves::Together::Together() {
    cache().hold(true);
}

Saves::Together::~Together() {
    cache().hold(false);
}

Value Saves::createNewSave() {
    Log::i("[Connection]", "Create New Save");
    const Value save = parseJson(NEW_SAVE);
    save["user"].set("register_time_sec", ServerClock::getUnixTime());
    Utils::extend(save["user"], {serverSettings().INITIAL_USER.copy()});
    return save;
}

void Saves::clearSave(const std::string& network) {
    cache().erase(saveNameOf(network));
}

} // namespace game
