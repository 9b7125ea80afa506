#include "kit/TextBoard.h"

#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/CellMapleEffect.h"
#include "match3/turn/start/BoardBuilder.h"

#include <sstream>

namespace kit {
namespace {

using namespace game;

using Names = std::vector<std::pair<std::string, int>>;
using Rows = std::vector<std::vector<std::string>>;

constexpr std::string_view COLOR_LETTERS = " rwygbv";
/// In the order of the edge numbers of a level entry.
constexpr std::string_view SIDE_LETTERS = " ^><_";
constexpr Direction SIDES[] = {{}, NEAR_TOP, NEAR_RIGHT, NEAR_LEFT, NEAR_BOTTOM};

constexpr const char* DEFAULTS = R"({"gameType": "move", "moveLimit": 20, "victory": {"1": 999},
    "scoreTargets": [100, 150, 200], "elementsChances": {"1": 1, "2": 1, "3": 1, "4": 1, "5": 1, "6": 1}})";

// clang-format off
const Names FAMILIES = {
    {"", RANK_NONE}, {"-", RANK_4H}, {"|", RANK_4V}, {"L", RANK_L}, {"T", RANK_T}, {"S", RANK_S},
    {"2", RANK_GRADATION2}, {"3", RANK_GRADATION3}, {"Time", RANK_TIME}, {"Stamp", RANK_STAMP}, {"Bomb", RANK_BOMB},
    {"Frog", RANK_FROG}, {"Spirit", SPIRIT}, {"Cloud", COLORED_CLOUD}, {"Chest", CHEST}};
/// The first name of a code is the one that is written.
const Names ELEMENTS = {
    {"cloud", CLOUD}, {"cloud1", CLOUD_2}, {"cloud2", CLOUD_1}, {"cloud3", CLOUD_3}, {"Cloud", COLORED_CLOUD},
    {"flower", FLOWERS}, {"flower1", FLOWER_4}, {"flower2", FLOWER_3}, {"flower3", FLOWER_2}, {"flower4", FLOWER_1},
    {"butterfly", BUTTERFLY}, {"butterfly1", BUTTERFLY_3}, {"butterfly2", BUTTERFLY_2}, {"butterfly3", BUTTERFLY_1},
    {"jewel", JEWEL}, {"stone1", JEWEL_2_1}, {"stone2", JEWEL_1_1}, {"treasure1", JEWEL_2_2}, {"treasure2", JEWEL_1_2},
    {"amulet1", AMULET_1}, {"amulet2", AMULET_2}, {"amulet3", AMULET_3},
    {"air", RUNE_AIR}, {"water", RUNE_WATER}, {"fire", RUNE_FIRE}, {"earth", RUNE_EARTH},
    {"gun", GUN}, {"witch", GUN_WITCH}, {"basket", BASKET}, {"bee", BEE}, {"hive", BEE_HIVE}, {"comb", HONEYCOMB},
    {"opener", DOOR_BUTTON_1}, {"switcher", DOOR_BUTTON_2}, {"puzzle", PUZZLE}, {"doll", VOODOO}, {"ball", BALL},
    {"chest", CHEST}};
const Names CHAINS = {{"chain1", FRUIT_EFFECT_CHAIN_3}, {"chain2", FRUIT_EFFECT_CHAIN_2}, {"chain3", FRUIT_EFFECT_CHAIN_1}};
const Names MAPLES = {{"maple1", MAPLE3}, {"maple2", MAPLE2}, {"maple3", MAPLE}};
const Names ICES = {{"ice1", 1}, {"ice2", 2}};
const Names GROUNDS = {{"tray", CELL_DROP_DOWN}, {"platform", CELL_FLYING}};
const Names SPAWNS = {
    {"@air", SPAWN_AIR}, {"@water", SPAWN_WATER}, {"@fire", SPAWN_FIRE}, {"@earth", SPAWN_EARTH}, {"@spawn", SPAWN},
    {"@exit", SPAWN_DROP}, {"@blocker", SPAWN_BLOCKER}, {"@stamp", SPAWN_STAMP}, {"@stampRand", SPAWN_STAMP_RAND},
    {"@frog", SPAWN_FROG}, {"@ball", SPAWN_BALL}, {"@ballExit", SPAWN_BALL_DROP}, {"@butterfly", SPAWN_BUTTERFLY},
    {"@chest", SPAWN_CHEST}, {"@spirit", SPAWN_SPIRIT}, {"@spiritRand", SPAWN_SPIRIT_RAND}, {"@doll", SPAWN_VOODOO}};
// clang-format on

std::optional<int> codeOf(const Names& names, std::string_view word) {
    for (const auto& [name, code] : names)
        if (name == word)
            return code;
    return std::nullopt;
}

std::optional<std::string> nameOf(const Names& names, int wanted) {
    for (const auto& [name, code] : names)
        if (code == wanted)
            return name;
    return std::nullopt;
}

int numberOfLetter(std::string_view letters, char letter) {
    return letters.find(letter) == std::string_view::npos ? 0 : static_cast<int>(letters.find(letter));
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, separator);)
        if (!part.empty())
            parts.push_back(part);
    return parts;
}

Rows wordsOf(std::string_view drawing) {
    Rows rows;
    for (const std::string& line : split(drawing, '\n'))
        if (std::vector<std::string> words = split(line, ' '); !words.empty())
            rows.push_back(std::move(words));
    return rows;
}

std::string textOf(const Rows& rows) {
    std::string text;
    for (const std::vector<std::string>& row : rows)
        for (const std::string& word : row)
            text += word + (&word == &row.back() ? "\n" : " ");
    return text;
}

/// Writes the words of a drawing into a level entry.
class EntryWriter {
public:
    explicit EntryWriter(Value entry) : _entry(std::move(entry)) {}

    void write(Slot slot, const std::string& word) {
        if (!slot)
            throw Error("text board: larger than the board");
        _slot = slot;
        const std::vector<std::string> parts = split(word, '+');
        setInMap("ground", parts[0] == "#" ? CELL_NONE : CELL_SIMPLE);
        _door = {};
        std::for_each(parts.begin() + 1, parts.end(), [this](const std::string& mark) { writeMark(mark); });
        if (!isOneOf(parts[0], "#", ".", "="))
            writeElement(elementCode(parts[0]));
    }

private:
    static int elementCode(const std::string& word) {
        if (const std::optional<int> code = codeOf(ELEMENTS, word))
            return *code;
        const int color = numberOfLetter(COLOR_LETTERS, word[0]);
        if (const std::optional<int> rank = codeOf(FAMILIES, word.substr(1)); rank && color)
            return *rank + color;
        if (const int code = Value(word).toInt())
            return code;
        throw Error("text board: unknown element " + word);
    }

    /// Obstacles stand in "cells", where the level looks for them, unless a chain has taken that place.
    void writeElement(int code) {
        const bool chained = _entry["cells"][_slot.y()][_slot.x()].truthy();
        setInMap(colorFromType(code) != COLOR_NONE || chained ? "fruits" : "cells", code);
        if (isOneOf(code, BEE_HIVE, PUZZLE) || isFruitTypeBomb(code))
            listUnder(_entry, "elementsConfig").push(place().set("id", code));
    }

    void writeMark(const std::string& mark) {
        const std::pair<const Names&, const char*> MAPS[] = {
            {CHAINS, "cells"}, {ICES, "ices"}, {GROUNDS, "ground"}, {SPAWNS, "spawns"}};
        for (const auto& [names, key] : MAPS)
            if (const std::optional<int> code = codeOf(names, mark))
                return setInMap(key, *code);
        if (const std::optional<int> code = codeOf(MAPLES, mark)) {
            _entry.set("maples", _entry["maples"].orElse(Value::object()));
            listUnder(_entry["maples"], std::to_string(*code)).push(_slot.index());
        } else if (mark == "fog" || mark == "dolls") {
            listUnder(_entry, mark == "fog" ? "fogs" : "voodooSpawns").push(_slot.index());
        } else {
            writeDoorLines(mark);
        }
    }

    void writeDoorLines(const std::string& mark) {
        const int color = numberOfLetter(COLOR_LETTERS, mark.back());
        if (!color || mark.size() < 2 || mark.find_first_not_of(SIDE_LETTERS) != mark.size() - 1)
            throw Error("text board: unknown mark " + mark);
        if (_door.isNone()) {
            _door = Value::object();
            setInMap("doors", 1);
            listUnder(_entry, "doorsConfig").push(place().set("lines", _door));
        }
        for (char side : mark.substr(0, mark.size() - 1))
            _door.set(std::to_string(numberOfLetter(SIDE_LETTERS, side)), color);
    }

    void setInMap(const char* key, int code) {
        Value rows = listUnder(_entry, key);
        while (rows.size() < FIELD_MAX_SIZE)
            rows.push(Value::listOf(std::array<int, FIELD_MAX_SIZE>{}));
        rows[_slot.y()].set(_slot.x(), code);
    }

    static Value listUnder(Value object, const std::string& key) {
        return object.set(key, object[key].orElse(Value::list()))[key];
    }

    Value place() const { return Value::object({{"x", _slot.x()}, {"y", _slot.y()}}); }

    Value _entry;
    Slot _slot;
    Value _door; ///< the lines of this slot
};

std::string elementWord(const Cell& cell) {
    const Fruit* fruit = cell.fruit();
    if (!fruit)
        return cell.isWhiteCell() ? "#" : cell.isStorage() ? "=" : ".";
    const int color = colorFromType(fruit->fruitType());
    if (color == COLOR_NONE)
        return nameOf(ELEMENTS, fruit->fruitType()).value_or(std::to_string(fruit->fruitType()));
    const std::string gradation = fruit->scoreBonus() > 0 ? std::to_string(fruit->scoreBonus() + 1) : "";
    return COLOR_LETTERS[color] + nameOf(FAMILIES, fruit->rank()).value_or("?") + gradation;
}

std::string doorMarks(const CellDoorEffect& door) {
    std::string marks;
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color) {
        std::string sides;
        for (char letter : std::string_view("<>^_"))
            if (const Direction side = SIDES[numberOfLetter(SIDE_LETTERS, letter)];
                !door.isOpen(side) && door.getColor(side) == color)
                sides += letter;
        if (!sides.empty())
            marks += "+" + sides + COLOR_LETTERS[color];
    }
    return marks;
}

std::string markedWord(const Cell& cell) {
    std::string word = elementWord(cell);
    const auto addCount = [&word](const char* mark, int count) {
        word += count > 0 ? mark + std::to_string(count) : "";
    };
    const auto addName = [&word](const Names& names, int code) {
        if (const std::optional<std::string> name = nameOf(names, code))
            word += "+" + *name;
    };
    addCount("+chain", cell.chainLife());
    addCount("+maple", cell.isMaple() ? cell.mapleEffect()->life() : 0);
    addCount("+ice", cell.iceEffect() ? cell.iceEffect()->hitsLeft() : 0);
    word += cell.isDarkness() ? "+fog" : "";
    addName(GROUNDS, cell.cellType());
    word += cell.isVoodooSpawn() ? "+dolls" : "";
    word += cell.isDoor() ? doorMarks(*cell.doorEffect()) : "";
    addName(SPAWNS, cell.spawnId());
    return word;
}

std::string draw(const FruitField& field, std::string (*wordOf)(const Cell&)) {
    GridPoint size;
    for (const Cell* cell : field.getAllCells())
        size = {std::max(size.x, cell->slot().x() + 1), std::max(size.y, cell->slot().y() + 1)};
    Rows rows(size.y, std::vector<std::string>(size.x, "#"));
    for (const Cell* cell : field.getAllCells())
        rows[cell->slot().y()][cell->slot().x()] = wordOf(*cell);
    return textOf(rows);
}

} // namespace

Value levelEntry(std::string_view drawing, std::string_view extraJson) {
    Value entry = parseJson(DEFAULTS);
    for (const auto& [key, value] : parseJson(extraJson).entries())
        entry.set(key, value);
    EntryWriter writer(entry);
    const Rows rows = wordsOf(drawing);
    for (int y = 0; y < std::ssize(rows); ++y)
        for (int x = 0; x < std::ssize(rows[y]); ++x)
            writer.write(Slot(x, y), rows[y][x]);
    return entry;
}

Ref<LevelParams> levelOf(std::string_view drawing, std::string_view extraJson) {
    return make<LevelParams>(1, levelEntry(drawing, extraJson));
}

Ref<FruitField> boardOf(std::string_view drawing, std::string_view extraJson) {
    const auto field = make<FruitField>(levelOf(drawing, extraJson));
    field->init();
    field->rebaseWhiteCells();
    stage().add(field);
    BoardBuilder::populate(*field);
    return field;
}

std::string elementsText(const FruitField& field) {
    return draw(field, elementWord);
}

std::string boardText(const FruitField& field) {
    return draw(field, markedWord);
}

std::string tidy(std::string_view drawing) {
    return textOf(wordsOf(drawing));
}

} // namespace kit
