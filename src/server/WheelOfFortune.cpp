#include "server/WheelOfFortune.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/time/DateUtil.h"
#include "core/util/Utils.h"
#include "player/User.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/MineData.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/emulator/ServerCommands.h"
#include "state/ServerClock.h"

#include <cmath>

namespace game {
namespace {

constexpr int HIGHEST_DRAW = 1'000'000;
constexpr int FIRST_ROLLS = 5;      ///< of a save: they have a table of their own
constexpr int FIXED_ROLL_EVERY = 5; ///< rolls
constexpr size_t MINE_SECTORS = 8;
constexpr int STARS_FOR_TIER_2 = 10;
constexpr int STARS_FOR_TIER_3 = 15;

Value configuration(const char* name) {
    const Value config = TesselAssets::instance().getConfig(name);
    if (!config.isObject())
        throw Error(concat("WheelOfFortune: No configuration ", name));
    return config;
}

// A table of chances is keyed by the highest draw of each band; an entry is {prize index: count}.

std::string bandOffering(const Value& table, const Value& prizeIndex) {
    for (const auto& [key, entry] : entriesById(table))
        if (entry[prizeIndex.toText()].toNumber() != 0)
            return key;
    return {};
}

std::string drawBand(const Value& table) {
    const int draw = Utils::randRange(1, HIGHEST_DRAW);
    for (const auto& [key, entry] : entriesById(table))
        if (const int highest = Value(key).toInt(); highest >= draw && highest < HIGHEST_DRAW)
            return key;
    return std::to_string(HIGHEST_DRAW);
}

Value prizeOf(const Value& band, const Value& prizes) {
    for (const auto& [index, count] : entriesById(band)) {
        if (count.toNumber() == 0)
            continue;
        const Value prize = prizes.isList() ? prizes[static_cast<size_t>(Value(index).toInt())] : prizes[index];
        if (!prize.isObject())
            break;
        return Value::object({{"prize", prize["id"]}, {"prize_count", count}, {"free_tries", 0}});
    }
    Log::e("[WheelOfFortune]", "Error Get Prize From Prizes", band);
    return nullptr;
}

/// One record of a mine's list; the last one takes what the percentages leave over.
Value drawRecord(const Value& chances) {
    double draw = Utils::randRange(1, 100);
    for (const Value& record : chances.items()) {
        if (record["chance"].toNumber() >= draw)
            return record;
        draw -= record["chance"].toNumber();
    }
    if (!chances.isList() || chances.empty())
        throw Error("WheelOfFortune: No chances for this roll");
    return chances[chances.size() - 1];
}

WheelOfFortune::MineWin drawMineWin(const MineData& mine, const Value& config, int stars, bool isFree) {
    const char* tier = stars >= STARS_FOR_TIER_3 ? "3" : stars >= STARS_FOR_TIER_2 ? "2" : "1";
    return WheelOfFortune::calculateMineWin(config["drop_chance"][tier][isFree ? "free_roll" : "payed_roll"],
                                            config["mines_items_positions"].toText(), mine.itemsIDs);
}

/// Adds the won counts to the save and the model, and gives all that the player holds then.
Value storeResources(const Value& won) {
    const Value held = Saves::load()["resources"];
    const Value resources = held.isList() ? held : Value::list();
    for (const auto& [id, count] : won.entries())
        ServerCommands::addResource(resources, id, count.toInt());
    Saves::save(Value::object({{"resources", resources.copy()}}));
    UserCraftItems::clear();
    UserCraftItems::setList(resources);
    return resources;
}

double timeLeftOf(const MineData* mine, const Value& cooldowns) {
    const Value lastRolled = mine ? cooldowns[std::to_string(mine->id)]["last_rolled"] : Value();
    if (lastRolled.isNone())
        return 0;
    // Also back: the clock may have been ahead at the last roll.
    return std::max(0.0, mine->cooldown - std::abs(ServerClock::getUnixTime() - lastRolled.toNumber()));
}

void setLastRolled(Value cooldowns, const std::string& mineId, double time) {
    if (!cooldowns[mineId].isObject())
        cooldowns.set(mineId, Value::object());
    cooldowns[mineId].set("last_rolled", time);
    Log::i("[WheelOfFortune]", "Updated Last Roll Time", mineId, DateUtil::getUtcString(Value(time).toInt64()));
}

} // namespace

Value WheelOfFortune::rollWheel() {
    Value counters = Saves::getSaveObject("wheel");
    for (const char* counter : {"pay_wheel_tries", "wheel_rolls_count"})
        counters.set(counter, counters[counter].toInt() + 1.0);
    Saves::save(Value::object({{"wheel", counters}}));

    const Value config = configuration("wheel_of_fortune_fb");
    const Value firstTable = config["chances_first_5_payed_rolls"];
    const bool isEarly = counters["pay_wheel_tries"].toInt() <= FIRST_ROLLS && firstTable.isObject();
    const Value table = isEarly ? firstTable : config["chances"];
    const bool isFixed = counters["wheel_rolls_count"].toInt() % FIXED_ROLL_EVERY == 0;
    const std::string band = isFixed ? bandOffering(table, config["roll_5_prize"]) : drawBand(table);
    if (!table[band].truthy()) {
        Log::e("[WheelOfFortune]", "Error Get Prize Data From Chances", band);
        return nullptr;
    }
    return prizeOf(table[band], config["prizes"]);
}

Value WheelOfFortune::rollMineWheel(const std::string& mineId, int stars) {
    const MineData* mine = CraftResources::getMineData(mineId);
    if (!mine)
        throw Error(concat("WheelOfFortune: No mine ", mineId));
    const Value config = configuration("mines_drop_chance");
    const bool isFree = getSecondsBeforeRollMine(mineId) <= 0;
    const int price = mine->wheelPrice != 0 ? mine->wheelPrice : DEFAULT_MINE_ROLL_PRICE;

    std::optional<MineWin> win;
    if (isFree || player().canBuy(price)) {
        // The draw comes first, so that one that fails costs nothing.
        win = drawMineWin(*mine, config, stars, isFree);
        if (isFree)
            updateMineLastRolled(mineId);
        else
            Connection::emulateSpendMoney(price);
    }

    const Value won = win ? win->resources : nullptr;
    const Value resources = storeResources(won);
    Value rolledItems = Value::list();
    for (const auto& [id, count] : won.entries())
        for (int i = 0; i < count.toInt(); ++i)
            rolledItems.push(id);
    return Value::object({{"is_rolled", win.has_value()},
                          {"mine_items", won},
                          {"rolled_items", rolledItems},
                          {"mine_id", mineId},
                          {"stars", stars},
                          {"msecs_before_next_roll", getSecondsBeforeRollMine(mineId)},
                          {"wheel_position", win ? win->wheel_pos + 1 : 0},
                          {"resources", resources}});
}

WheelOfFortune::MineWin WheelOfFortune::calculateMineWin(const Value& chances, const std::string& positions,
                                                         const std::vector<std::string>& itemIds) {
    const auto items = drawRecord(chances)["items"].items();
    std::vector<Value> digits(items.begin(), items.end());
    Utils::shuffleArray(digits);

    MineWin win{.resources = Value::object()};
    std::string combination;
    std::string listed;
    for (const Value& digit : digits) {
        if (digit.toInt() < 1 || digit.toInt() > std::ssize(itemIds))
            throw Error(concat("WheelOfFortune: The mine has no item ", digit));
        const std::string& id = itemIds[static_cast<size_t>(digit.toInt() - 1)];
        win.resources.set(id, win.resources[id].toInt() + 1);
        combination += digit.toText();
        listed += (listed.empty() ? "" : ",") + digit.toText();
    }

    std::vector<int> starts;
    for (size_t at = positions.find(combination); at < MINE_SECTORS; at = positions.find(combination, at + 1))
        starts.push_back(static_cast<int>(at));
    if (starts.empty())
        throw Error(
            concat("WheelOfFortune: Can't find \"", listed, "\" combination on mine wheel items \"", positions, "\""));
    win.wheel_pos = *Utils::arrayRandomPop(starts);
    return win;
}

double WheelOfFortune::getSecondsBeforeRollMine(const std::string& mineId) {
    // A countdown asks every second, and must not write the save.
    return timeLeftOf(CraftResources::getMineData(mineId), Saves::load("", false)["wheel_mine"]);
}

void WheelOfFortune::updateMinesTimeLeftToRestore(const std::vector<Ref<MineData>>& mines) {
    const Value cooldowns = Saves::getSaveObject("wheel_mine");
    for (const Ref<MineData>& mine : mines)
        mine->setTimeLeftToRestore(timeLeftOf(mine, cooldowns));
}

void WheelOfFortune::updateMinesLastRolled(const std::vector<Ref<MineData>>& mines) {
    const Value cooldowns = Saves::getSaveObject("wheel_mine");
    const double now = ServerClock::getUnixTime();
    for (const Ref<MineData>& mine : mines)
        setLastRolled(cooldowns, std::to_string(mine->id), now + mine->getTimeLeftToRestore() - mine->cooldown);
    Saves::save(Value::object({{"wheel_mine", cooldowns}}));
}

void WheelOfFortune::updateMineLastRolled(const std::string& mineId, double time) {
    const Value cooldowns = Saves::getSaveObject("wheel_mine");
    setLastRolled(cooldowns, mineId, time != 0 ? time : ServerClock::getUnixTime());
    Saves::save(Value::object({{"wheel_mine", cooldowns}}));
}

} // namespace game
