#include "rules/LevelReader.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "rules/ElementKind.h"

#include <cmath>

namespace game {
namespace {

using namespace LevelType;

/// Keeps sums of what a level file gives far from overflow.
constexpr int LARGEST_NUMBER = 100'000'000;
constexpr int LAST = FIELD_MAX_SIZE - 1;

int wholeNumber(const Value& value) {
    return std::clamp(value.toInt(), -LARGEST_NUMBER, LARGEST_NUMBER);
}

int codeOf(const std::string& key) {
    return wholeNumber(key);
}

std::vector<int> wholeNumbers(const Value& list) {
    std::vector<int> numbers;
    for (const Value& item : list.items())
        numbers.push_back(wholeNumber(item));
    return numbers;
}

std::optional<Quota> readQuota(const Value& data) {
    if (!data.isObject())
        return std::nullopt;
    return Quota{wholeNumber(data["min"]), wholeNumber(data["max"]), wholeNumber(data["period"]),
                 wholeNumber(data["interval"])};
}

std::map<int, Quota> readQuotasByCode(const Value& table) {
    std::map<int, Quota> quotas;
    for (const auto& [key, data] : table.entries())
        quotas[codeOf(key)] = readQuota(data).value_or(Quota{});
    return quotas;
}

Shape shapeOfGoal(const std::string& name) {
    constexpr std::pair<std::string_view, Shape> SHAPES[] = {{"match4_comb", Shape::Line4},
                                                             {"matchS_comb", Shape::Line5},
                                                             {"matchL_comb", Shape::L},
                                                             {"matchT_comb", Shape::T}};
    for (const auto& [key, shape] : SHAPES)
        if (key == name)
            return shape;
    return Shape::Line3;
}

/// The empty rows and the empty columns that a walk along the diagonal meets before both hold a cell.
GridPoint emptyMargin(const LevelMap& ground, int first, int step) {
    GridPoint margin;
    for (int i = first; i >= 0 && i <= LAST; i += step) {
        bool rowUsed = false, columnUsed = false;
        for (int k = 0; k <= LAST; ++k) {
            rowUsed |= ground[Slot(k, i)] != CELL_NONE;
            columnUsed |= ground[Slot(i, k)] != CELL_NONE;
        }
        if (rowUsed && columnUsed)
            break;
        margin = margin + GridPoint{!columnUsed, !rowUsed};
    }
    return margin;
}

/// Inside the used part of the ground, a hole below a cell becomes a white cell.
void fillHolesWithWhite(LevelMap& ground) {
    const GridPoint topLeft = emptyMargin(ground, 0, 1);
    const GridPoint bottomRight = emptyMargin(ground, LAST, -1);
    for (int y = topLeft.y + 1; y <= LAST - bottomRight.y; ++y)
        for (int x = topLeft.x; x <= LAST - bottomRight.x; ++x)
            if (ground[Slot(x, y)] == CELL_NONE && ground[Slot(x, y - 1)] != CELL_NONE)
                ground.set(Slot(x, y), CELL_WHITE);
}

/// A cloud in the ground stands for a simple cell with a cloud on it.
void liftClouds(LevelMap& ground, LevelMap& cellEffects) {
    cellEffects.given |= ground.given;
    for (Slot slot : ALL_SLOTS) {
        if (isCloudCode(ground[slot])) {
            cellEffects.set(slot, ground[slot]);
            ground.set(slot, CELL_SIMPLE);
        }
    }
}

bool isCellKind(int code) {
    return isOneOf(code, CELL_SIMPLE, CELL_DROP_DOWN, CELL_WHITE, CELL_FLYING) || isCloudCode(code);
}

bool isPlaceable(int code) {
    return isChainCode(code) || ElementKind::madeBy(code);
}

} // namespace

template <class... Details>
void LevelReader::complain(const char* key, const Details&... details) const {
    Log::w("[LevelParams] level", _level.levelNumber, key, "-", details...);
}

void LevelReader::read() {
    readRules();
    readMaps();
    readElements();
    readDoors();
    readIces();
    readPlatforms();
    readBallDrops();
    readChances();
    readQuotas();
    readTutorial();
    if (isOneOf(std::string_view(_level.gameType), GAME_TYPE_STEP, GAME_TYPE_TIME, GAME_TYPE_BOSS, GAME_TYPE_RUNES,
                GAME_TYPE_DOMINO)) {
        readCombinationGoals();
        readCollectGoals();
    }
    checkChances();
}

void LevelReader::readRules() {
    _level.gameType = _entry["gameType"].toText();
    _level.loseType = _level.gameType == GAME_TYPE_TIME ? LOSE_TYPE_TIME : LOSE_TYPE_STEP;
    _level.skin = wholeNumber(_entry["skin"]);
    _level.setMoveLimit(wholeNumber(_entry["moveLimit"]));
    _level.setTimeLimitSec(wholeNumber(_entry["timeLimit"]));
    _level.victoryScore = wholeNumber(_entry["victoryScore"]);
    _level.scoreTargets = wholeNumbers(_entry["scoreTargets"]);
    _level.bossHitPoints = wholeNumber(_entry["bossHitPoints"]);
    const Value attack = _entry["bossAttack"];
    _level.bossAttackData = wholeNumbers(attack.isObject() ? Value::listOf(attack.keys()) : attack);
}

void LevelReader::readMaps() {
    _level.cellEffects = readMap("cells", isPlaceable);
    _level.fruits = readMap("fruits", isPlaceable);
    _level.spawns = readMap("spawns", [](int id) { return id >= SPAWN_AIR && id <= SPAWN_VOODOO; });
    _level.doors = readMap("doors", [](int code) { return code == 1; });
    _level.ices = readMap("ices", [](int strength) { return strength == 1 || strength == 2; });
    _level.ballGroundConfig = readMap("ballGround", [](int) { return true; });
    _level.ground = readMap("ground", isCellKind);
    fillHolesWithWhite(_level.ground);
    liftClouds(_level.ground, _level.cellEffects);

    mark(_level.fogs, "fogs", _entry["fogs"], 1);
    mark(_level.voodooSpawns, "voodooSpawns", _entry["voodooSpawns"], 1);
    for (const auto& [key, indices] : _entry["maples"].entries()) {
        if (isTypeMaple(codeOf(key)))
            mark(_level.maples, "maples", indices, codeOf(key));
        else
            complain("maples", "unknown code", key);
    }
}

LevelMap LevelReader::readMap(const char* key, bool (*isKnown)(int code)) const {
    LevelMap map;
    const Value rows = _entry[key];
    if (rows.isNone())
        return map;
    map.given = true;
    for (int y = 0; y <= LAST; ++y) {
        const Value row = rows[y];
        if (row.size() != FIELD_MAX_SIZE)
            complain(key, "row", y, "has", row.size(), "entries");
        for (int x = 0; x <= LAST; ++x) {
            const int code = row[x].toInt();
            if (code == 0 || isKnown(code))
                map.set(Slot(x, y), code);
            else
                complain(key, "unknown code", code, "at", Slot(x, y));
        }
    }
    return map;
}

void LevelReader::mark(LevelMap& map, const char* key, const Value& indices, int code) const {
    map.given |= !indices.isNone();
    for (Slot slot : readSlots(key, indices))
        map.set(slot, code);
}

/// Each place is an index, or an object with "x" and "y".
std::vector<Slot> LevelReader::readSlots(const char* key, const Value& places) const {
    std::vector<Slot> slots;
    for (const Value& place : places.items()) {
        const Slot indexed = place.isNumber() || place.isText() ? Slot::fromIndex(place.toInt()) : Slot();
        if (const Slot slot = indexed ? indexed : readSlot(key, place))
            slots.push_back(slot);
    }
    return slots;
}

Slot LevelReader::readSlot(const char* key, const Value& place) const {
    const Slot slot = place.has("x") && place.has("y") ? Slot(place["x"].toInt(), place["y"].toInt()) : Slot();
    if (!slot)
        complain(key, "not on the board:", place);
    return slot;
}

void LevelReader::readElements() {
    for (const Value& data : _entry["elementsConfig"].items()) {
        const int id = data["id"].toInt();
        if (const Slot slot = readSlot("elementsConfig", data))
            _level.elementsConfig.push_back({slot, id, isOneOf(id, BEE_HIVE, PUZZLE), data});
    }
}

void LevelReader::readDoors() {
    for (const Value& data : _entry["doorsConfig"].items()) {
        DoorEntry door{readSlot("doorsConfig", data)};
        for (const auto& [edge, value] : data["lines"].entries())
            if (const std::optional<DoorLine> line = readDoorLine(codeOf(edge), value))
                door.lines.push_back(*line);
        if (door.slot)
            _level.doorsConfig.push_back(std::move(door));
    }
}

/// A line is a colour, or an object with "id" and "color".
std::optional<DoorLine> LevelReader::readDoorLine(int edge, const Value& line) const {
    constexpr std::array SIDES = {NEAR_TOP, NEAR_RIGHT, NEAR_LEFT, NEAR_BOTTOM};
    if (edge < 1)
        return std::nullopt;
    if (edge > std::ssize(SIDES)) {
        // No rule asks for it, but a cell that has it does not get the default line.
        complain("doorsConfig", "unknown edge", edge);
        return DoorLine{Direction{}, COLOR_NONE, false};
    }
    const Value color = line.isObject() ? line["color"] : line;
    if (color.isNone())
        return DoorLine{SIDES[edge - 1], COLOR_NONE, false};
    if (!isColor(color.toInt()))
        complain("doorsConfig", "unknown colour", color);
    return DoorLine{SIDES[edge - 1], std::clamp(color.toInt(), COLOR_RED, COLOR_VIOLET),
                    !line.isObject() || line.has("id")};
}

void LevelReader::readIces() {
    for (const Value& data : _entry["icesConfig"].items())
        if (const Slot slot = readSlot("icesConfig", data))
            _level.icesConfig.push_back({slot, readSlots("icesConfig", data["union"])});
}

void LevelReader::readPlatforms() {
    const char* key = "groundConfig";
    for (const Value& data : _entry[key].items()) {
        if (const Slot slot = readSlot(key, data)) {
            _level.groundConfig.push_back({slot, wholeNumber(data["period"]), wholeNumber(data["speed"]),
                                           readSlots(key, data["slaves"]), readSlots(key, data["path"]),
                                           data["endPoint"].truthy(), data["circleMove"].truthy()});
        }
    }
}

void LevelReader::readBallDrops() {
    for (const Value& data : _entry["ballDrop"].items())
        if (const Slot slot = readSlot("ballDrop", data))
            _level.ballDropSpawns.push_back({slot, data["id"].toInt(), data["rotation"].toNumber(), data});
}

void LevelReader::readChances() {
    for (const auto& [key, value] : _entry["elementsChances"].entries()) {
        const double weight = value.toNumber();
        if (weight >= 0 && std::isfinite(weight) && ElementKind::madeBy(codeOf(key)))
            _level.elementsChances[codeOf(key)] = weight;
        else if (weight != 0)
            complain("elementsChances", "cannot draw", key, "with weight", value);
    }
}

void LevelReader::readQuotas() {
    _level.ingridients = readQuotasByCode(_entry["ingridients"]);
    _level.timeElements = readQuotasByCode(_entry["timeBulbs"]);
    std::erase_if(_level.timeElements, [this](const auto& entry) {
        const bool isTimePiece = isColor(entry.first - RANK_TIME);
        if (!isTimePiece)
            complain("timeBulbs", "unknown code", entry.first);
        return !isTimePiece;
    });
    _level.stampElements = readQuota(_entry["stamp"]);
    _level.voodooParams = readQuota(_entry["voodoo"]);
    _level.frogsConfig = readQuota(_entry["frogs"]);

    if (const Value chests = _entry["chest"]; chests.isObject()) {
        _level.chestConfig = readQuotasByCode(chests);
        for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
            if (!_level.chestConfig->contains(color))
                complain("chest", "no entry for colour", color);
    }
    const auto& chances = _level.elementsChances;
    if (const Value bombs = _entry["bombsConfig"]; bombs.isObject())
        _level.bombsConfig = BombsConfig{wholeNumber(bombs["maxBomb"]), wholeNumber(bombs["quantity"])};
    else if (std::any_of(chances.begin(), chances.end(),
                         [](auto chance) { return chance.second > 0 && isFruitTypeBomb(chance.first); }))
        complain("bombsConfig", "missing, so no bomb is drawn");
}

void LevelReader::readCombinationGoals() {
    if (!_level.isDominoLevel())
        return;
    for (const Value& data : _entry["domino"]["combinations"].items()) {
        const int goals = static_cast<int>(_level.victory.size());
        if (goals >= LevelParams::MAX_GOALS) {
            Log::e("[LevelParams]::deserialize - Victory length is MAX", goals, stackTrace());
            continue;
        }
        const int id = data["id"].orElse(goals).toInt();
        if (id != COLOR_NONE && !isColor(id))
            complain("domino", "unknown colour", id);
        const int amount = wholeNumber(data["amount"].orElse(1));
        if (amount <= 0)
            complain("domino", "a goal of", amount);
        const CombinationParam combination{id, shapeOfGoal(data["type"].toText()), std::max(amount, 1),
                                           isColor(id) ? id : COLOR_NONE};
        _level.victory.push_back({.conditionId = VICTORY_CONDITION_COMBINATION, .combination = combination});
    }
}

void LevelReader::readCollectGoals() {
    const Value goals = _entry["victory"];
    for (const auto& [key, count] : goals.entries()) {
        VictoryParam goal{.count = wholeNumber(count), .fruitId = codeOf(key)};
        if (goal.count <= 0 || !varifyVictory(goal.fruitId) || std::ssize(_level.victory) >= LevelParams::MAX_GOALS) {
            Log::e("[LevelParams]::deserialize - Error of parse victory condition: vp.count =", goal.count,
                   "victory.length =", _level.victory.size(), stackTrace());
            continue;
        }
        if (_level.isBossLevel()) {
            goal.conditionId = VICTORY_CONDITION_BOSS;
            goal.bossHitPoints = _level.bossHitPoints;
            for (const Value::Entry& weapon : goals.entries())
                goal.bossFruitIDs.push_back(weapon.value.toInt());
        }
        _level.victory.push_back(std::move(goal));
    }
}

void LevelReader::readTutorial() {
    TutorialData& tutorial = _level.tutorial;
    tutorial.helperCharacterHint = _entry["helper_character_hint"].truthy();
    tutorial.helperCat = _entry["helper_cat"];
    tutorial.helperElementsGUI = _entry["helper_elementsGUI"];
    for (int step = 0; step < TutorialData::STEPS; ++step) {
        tutorial.stepTexts[step] = _entry[concat("helper_step", step + 1, "_text")];
        tutorial.suggestCords[step] = _entry[concat("suggestCord_step", step + 1)];
    }
}

void LevelReader::checkChances() const {
    constexpr int KEYS_OF_THE_EDITOR = 9;
    int zeros = 0, others = 0;
    for (const Value::Entry& chance : _entry["elementsChances"].entries())
        ++(chance.value.toNumber() == 0 ? zeros : others);
    const char* fault = zeros == KEYS_OF_THE_EDITOR ? " drop chances are all equals zero!"
                        : others == 1               ? " drop chance was set only for one color!(condition >= 2)"
                                                    : nullptr;
    if (fault)
        Log::e(concat("[LevelParams]::checkChances - wrong level: ", _level.levelNumber, fault));
}

} // namespace game
