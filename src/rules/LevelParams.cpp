#include "rules/LevelParams.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelReader.h"

namespace game {
namespace {

constexpr int STAND_IN_LEVEL = 2;
constexpr int VIP_MOVES = 2, VIP_SECONDS = 10, VIP_BOSS_HIT_POINTS = 1;

constexpr const char* TEST_LEVEL = R"({
    "gameType": "move", "scoreTargets": [100, 150, 200], "skin": 0, "moveLimit": 20, "victory": {"6": 30, "3": 30},
    "ingridients": {}, "domino": {}, "elementsChances": {"1": 1, "2": 1, "3": 3, "4": 1, "5": 1, "6": 4},
    "ground": [[0, 1, 1, 1, 1, 1, 1, 1, 0],
               [0, 1, 1, 1, 1, 1, 1, 1, 0],
               [1, 1, 105, 1, 1, 1, 1, 1, 1],
               [1, 1, 1, 1, 1, 1, 1, 1, 1],
               [1, 1, 1, 1, 1, 1, 1, 1, 1],
               [1, 1, 1, 1, 1, 1, 1, 1, 1],
               [1, 1, 1, 1, 1, 1, 1, 1, 1],
               [0, 1, 1, 1, 1, 1, 1, 1, 0],
               [0, 1, 1, 1, 1, 1, 1, 1, 0]]})";

struct LevelTables {
    Value file;
    std::map<int, Value> serverData;
};

Value entryAsObject(int levelNumber, const Value& entry) {
    if (!entry.isText())
        return entry;
    try {
        return parseJson(entry.asText());
    } catch (const Error& error) {
        Log::e("[LevelParams] level", levelNumber, "is unreadable:", error);
        return {};
    }
}

template <class Range, class Test>
bool anyOf(const Range& range, Test test) {
    return std::any_of(range.begin(), range.end(), test);
}

template <class Entry>
const Entry* entryAt(const std::vector<Entry>& entries, Slot slot) {
    const auto found = std::find_if(entries.begin(), entries.end(), [slot](const Entry& e) { return e.slot == slot; });
    return found != entries.end() ? &*found : nullptr;
}

} // namespace

LevelParams::LevelParams(int number, const Value& entry) : levelNumber(number) {
    const Value data = entryAsObject(number, entry);
    if (data.isNone())
        return;
    LevelReader(*this, data).read();
    update();
}

void LevelParams::setLevelFile(Value levels) {
    runState<LevelTables>().file = std::move(levels);
}

Value LevelParams::levelFile() {
    return runState<LevelTables>().file;
}

Ref<LevelParams> LevelParams::getLevelById(int levelNumber) {
    if (levelFile()[std::to_string(levelNumber)].isNone()) {
        Log::e(concat("level ", levelNumber, " not found, use #", STAND_IN_LEVEL), stackTrace());
        levelNumber = STAND_IN_LEVEL;
    }
    return make<LevelParams>(levelNumber, levelFile()[std::to_string(levelNumber)]);
}

Ref<LevelParams> LevelParams::getTestLevel() {
    return make<LevelParams>(1, TEST_LEVEL);
}

void LevelParams::addLevelData(int levelNumber, Value data) {
    runState<LevelTables>().serverData[levelNumber] = std::move(data);
}

Value LevelParams::getLevelData(int levelNumber) {
    const auto& table = runState<LevelTables>().serverData;
    const auto found = table.find(levelNumber);
    return found != table.end() ? found->second : Value();
}

int LevelParams::shownNumber(int level) {
    if (level >= LocationList::MINE_RANK)
        return level % LocationList::MINE_RANK + 1;
    return level > LocationList::LEVELS_OFFSET ? level - LocationList::LEVELS_OFFSET : level;
}

int LevelParams::moveLimit() const {
    return _moveLimit + player().play_move_bonus;
}

int LevelParams::timeLimitSec() const {
    return _timeLimitSec + player().play_time_bonus;
}

void LevelParams::update() {
    if (_isVipBonus || !UserBoosters::getVIP())
        return;
    _isVipBonus = true;
    _moveLimit += VIP_MOVES;
    _timeLimitSec += VIP_SECONDS;
    bossHitPoints += VIP_BOSS_HIT_POINTS;
}

int LevelParams::calcStars(int score, const std::vector<int>& targets) {
    int stars = static_cast<int>(targets.size());
    while (stars > 0 && score < targets[stars - 1])
        --stars;
    return stars;
}

std::array<std::array<int, FIELD_MAX_SIZE>, FIELD_MAX_SIZE> LevelParams::groundVV() const {
    std::array<std::array<int, FIELD_MAX_SIZE>, FIELD_MAX_SIZE> rows;
    for (Slot slot : ALL_SLOTS)
        rows[slot.y()][slot.x()] = ground[slot];
    return rows;
}

const ElementEntry* LevelParams::getElementDataAt(Slot slot) const {
    return entryAt(elementsConfig, slot);
}

const DoorEntry* LevelParams::getDoorDataAt(Slot slot) const {
    return entryAt(doorsConfig, slot);
}

const IceEntry* LevelParams::getIceDataAt(Slot slot) const {
    return entryAt(icesConfig, slot);
}

const PlatformEntry* LevelParams::getGroundDataAt(Slot slot) const {
    return entryAt(groundConfig, slot);
}

const BallDropEntry* LevelParams::getBallDropAt(Slot slot, std::optional<int> spawnId) const {
    for (const BallDropEntry& entry : ballDropSpawns)
        if (entry.slot == slot && entry.id == spawnId.value_or(entry.id))
            return &entry;
    return nullptr;
}

std::vector<int> LevelParams::getColors() const {
    std::vector<int> types;
    for (const auto& [type, weight] : elementsChances)
        if (weight > 0)
            types.push_back(type);
    return types;
}

std::vector<int> LevelParams::butterflysTypesEnabledForGeneration() const {
    std::vector<int> types = getColors();
    std::erase_if(types, [](int type) { return rankFromType(type) != BUTTERFLY; });
    return types;
}

bool LevelParams::hasGoal(int type) const {
    return anyOf(victory, [type](const VictoryParam& goal) { return goal.fruitId == type; });
}

bool LevelParams::hasGoalOfRank(int rank) const {
    return anyOf(victory, [rank](const VictoryParam& goal) { return rankFromType(goal.fruitId) == rank; });
}

bool LevelParams::bossAttacksWith(int type) const {
    return isBossLevel() && anyOf(bossAttackData, [type](int code) { return code == type; });
}

bool LevelParams::hasWitchGunSomeItem(int type) const {
    return anyOf(elementsConfig, [key = std::to_string(type)](const ElementEntry& entry) {
        return entry.id == GUN_WITCH && entry.data[key].toNumber() > 0;
    });
}

bool LevelParams::hasBombs() const {
    return hasGoalOfRank(RANK_BOMB) ||
           anyOf(elementsConfig, [](const ElementEntry& entry) { return isFruitTypeBomb(entry.id); }) ||
           anyOf(elementsChances, [](auto chance) { return isFruitTypeBomb(chance.first); }) ||
           (isBossLevel() && anyOf(bossAttackData, isFruitTypeBomb));
}

bool LevelParams::hasFrogs() const {
    return hasGoalOfRank(RANK_FROG) || fruits.holdsRank(RANK_FROG) || hasFrogSpawns();
}

bool LevelParams::hasBalls() const {
    return cellEffects.holds(BALL) || hasGoal(BALL) || spawns.holds(SPAWN_BALL) || spawns.holds(SPAWN_BALL_DROP);
}

bool LevelParams::hasMaple() const {
    return hasGoal(MAPLE) || anyOf(maples, isTypeMaple) ||
           (isBossLevel() && (anyOf(bossAttackData, isTypeMaple) || hasWitchGunSomeItem(MAPLE)));
}

bool LevelParams::hasColoredCloud() const {
    return hasGoal(COLORED_CLOUD) || hasWitchGunSomeItem(COLORED_CLOUD) || bossAttacksWith(COLORED_CLOUD) ||
           cellEffects.holdsRank(COLORED_CLOUD);
}

bool LevelParams::hasButterfly() const {
    return hasGoal(BUTTERFLY) || cellEffects.holdsRank(BUTTERFLY) || !butterflysTypesEnabledForGeneration().empty();
}

} // namespace game
