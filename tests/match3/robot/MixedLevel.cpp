/*
 * Builds a random level from a number. The constructor fills a map of element words, a map of mark
 * suffixes and a JSON object of rules, and entry() joins them into one level. The steps build on
 * each other: platforms and rooms need the ground, marks look at the elements, and rules collect
 * settings along the way. They share one random stream, so an added, dropped or reordered draw
 * changes what a given number produces from there on.
 */
#include "MixedLevel.h"

#include "core/util/Printable.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "kit/TextBoard.h"

namespace game {
namespace {

// In the words of a text board; "*" stands for the letter of a colour.
constexpr const char* ELEMENTS =
    "*- *| *L *T *S *S gS bS *2 *Time *Stamp *Bomb *Frog *Spirit *Cloud *Chest chest amulet1 "
    "amulet2 air water cloud1 cloud3 flower1 flower3 butterfly2 stone2 treasure1 doll gun "
    "gun witch witch basket basket bee hive comb puzzle ball opener switcher";
// A word listed twice is drawn twice as often; the same holds for the other lists.
constexpr const char* MARKS =
    "chain1 chain2 chain3 maple1 maple3 fog fog ice1 ice2 tray dolls @spawn @air @exit @blocker "
    "@stamp @stampRand @frog @frog @ball @ballExit @butterfly @chest @spirit @spiritRand";
// One-character codes are colours and get larger amounts in chooseRules().
constexpr const char* GOALS = "1 2 3 4 5 2001 70 80 90 101 102 106 110 112 115 116 117 118 123 126 127 128 140 150 160 "
                              "170 190 200 201";
constexpr const char* RARE_DRAWS = "71 73 124 171 173 182 184";
constexpr const char* BULLETS = "105 106 109 110 127 141 144 150 152 160";
constexpr const char* BOSS_ATTACKS = "70 72 105 109 110 117 127 143 150 152 160";
constexpr const char* QUOTAS = R"({
    "bombsConfig": {"maxBomb": 2, "quantity": 9}, "frogs": {"min": 2}, "stamp": {"min": 2, "max": 12},
    "voodoo": {"min": 2, "max": 9, "interval": 2}, "victoryScore": 3000, "bossHitPoints": 50,
    "chest": {"1": {"max": 2}, "2": {"min": 1, "max": 4}, "3": {"max": 9}, "4": {"min": 1, "max": 3}, "5": {"max": 1}, "6": {}},
    "ingridients": {"90": {"min": 2, "max": 8}, "170": {"min": 1, "max": 5}, "101": {"min": 1}, "201": {"min": 2}}})";
// Colour n stands at index 2 * (n - 1), so 3 gives "y". The spaces let oneOf() split the same
// text.
constexpr const char* COLOR_LETTERS = "r w y g b";

Value placeOf(Slot slot) {
    return Value::object({{"x", slot.x()}, {"y", slot.y()}});
}

} // namespace

// The sizes already draw from the random source, so it has to stay declared before them.
MixedLevel::MixedLevel(int number) : _random(number), _width(between(7, 9)), _height(between(7, 9)) {
    // Comes first, because the later steps add to these rules and an assignment after them would
    // wipe out their entries.
    _rules = parseJson(QUOTAS);
    layGround();
    // Counts below 1 mean none: of the six values from -3 to 2, four give no platform. For rooms
    // it is three of five.
    for (int count = between(-3, 2); count > 0; --count)
        addPlatform();
    for (int count = between(-2, 2); count > 0; --count)
        addRoom();
    scatterElements();
    scatterMarks();
    chooseRules();
}

Value MixedLevel::entry() const {
    return kit::levelEntry(drawing(), writeJson(_rules));
}

std::string MixedLevel::drawing() const {
    std::string text;
    // The whole field is written, not just the chosen size; what lies outside is holes. An element
    // and its marks make one word, such as ".+@spawn".
    for (const Slot slot : ALL_SLOTS)
        text += _elements[slot] + _marks[slot] + (slot.x() == FIELD_MAX_SIZE - 1 ? "\n" : " ");
    return text;
}

void MixedLevel::layGround() {
    const double holes = chance(0.5) ? 0.1 : 0;
    // Cells outside the board become holes without using up a draw.
    for (const Slot slot : ALL_SLOTS)
        _elements.set(slot, slot.x() >= _width || slot.y() >= _height || chance(holes) ? "#" : ".");
    if (chance(0.8))
        for (int x = 0; x < _width; ++x)
            mark(Slot(x, 0), "@spawn");
}

/// It flies along a lane of holes, with a second one in tow now and then.
void MixedLevel::addPlatform() {
    const Slot start = anySlot();
    const Direction way = NEAR_ORTHOGONAL[between(0, 3)];
    Value path = Value::list(), slaves = Value::list();
    const auto lay = [this](Slot slot, const char* element, const char* marks) {
        _elements.set(slot, element);
        // Marks are replaced, not added to, so a lane does not keep an earlier "@spawn" on its
        // holes.
        _marks.set(slot, marks);
    };
    lay(start, ".", "+platform");
    // Stops at the edge of the field or after three slots. From {2, 1} to the right the path is
    // 12, 13, 14; a start at the edge that faces outwards gets an empty one.
    for (Slot slot = start + way; slot && path.size() < 3; slot = slot + way) {
        lay(slot, "#", "");
        path.push(slot.index());
    }
    // The follower stands on the side away from the lane, so it moves into the slot that its
    // leader gives up.
    if (const Slot behind = start + -way; behind && chance(0.4)) {
        lay(behind, ".", "+platform");
        slaves.push(behind.index());
    }
    list("groundConfig", start,
         Value::object({{"path", path},
                        {"slaves", slaves},
                        {"period", between(1, 2)},
                        {"speed", between(1, 2)},
                        {"endPoint", chance(0.2)}}));
}

/// Door lines around a rectangle, sometimes with gaps, and a button for them anywhere.
void MixedLevel::addRoom() {
    const Slot corner = anySlot();
    // Up to four cells each way, cut off at the border of the board.
    const int right = std::min(corner.x() + between(0, 3), _width - 1);
    const int bottom = std::min(corner.y() + between(0, 3), _height - 1);
    const int color = between(1, COLORS);
    const double gaps = chance(0.3) ? 0.3 : 0;
    for (int y = corner.y(); y <= bottom; ++y) {
        for (int x = corner.x(); x <= right; ++x) {
            // A cell gets the lines of the borders it lies on: the top left corner of a larger
            // yellow room becomes "<^y". Inner cells get none.
            const std::string sides = concat(x == corner.x() ? "<" : "", x == right ? ">" : "",
                                             y == corner.y() ? "^" : "", y == bottom ? "_" : "");
            if (!sides.empty() && !chance(gaps))
                mark(Slot(x, y), sides + COLOR_LETTERS[2 * (color - 1)]);
        }
    }
    // The button is left out if the drawn cell is not a plain one. It asks for the colour of the
    // doors.
    if (const Slot slot = anySlot(); _elements[slot] == ".") {
        const bool opener = chance(0.5);
        _elements.set(slot, opener ? "opener" : "switcher");
        list("elementsConfig", slot,
             Value::object({{"id", opener ? DOOR_BUTTON_1 : DOOR_BUTTON_2},
                            {std::to_string(color), between(1, 2)},
                            {"state1", chance(0.7)},
                            {"state2", chance(0.7)}}));
    }
}

void MixedLevel::scatterElements() {
    for (const std::string& word : someOf(ELEMENTS, 2, 7))
        for (int count = between(1, 3); count > 0; --count)
            place(word, anySlot());
}

/// Half of them seek out an element, where there is more to go wrong than on a plain piece.
void MixedLevel::scatterMarks() {
    for (const std::string& word : someOf(MARKS, 0, 5)) {
        for (int count = between(1, 5); count > 0; --count) {
            Slot slot = anySlot();
            // Tries are above 0 in 8 of 17 cases. A word of one character is a plain piece, a hole
            // or a covered cell, and up to eight new draws look for something longer.
            for (int tries = between(-8, 8); tries > 0 && _elements[slot].size() == 1; --tries)
                slot = anySlot();
            // These pairs must not share a cell. The check works because platforms and elements
            // are already in place.
            if ((word == "tray" && containsText(_marks[slot], "platform")) ||
                (word == "@ballExit" && _elements[slot] == "ball"))
                continue;
            mark(slot, word);
            if (word == "@ball")
                list("ballDrop", slot, Value::object({{"id", SPAWN_BALL}, {"config", roadFrom(slot)}}));
        }
    }
}

void MixedLevel::chooseRules() {
    Value chances = Value::object(), goals = Value::object();
    for (int color = 1; color <= COLORS; ++color)
        chances.set(std::to_string(color), 10);
    // None in three of five cases. A code drawn twice just sets the same key again.
    for (const std::string& code : someOf(RARE_DRAWS, -2, 2))
        chances.set(code, 2);
    for (const std::string& code : someOf(GOALS, 1, 3))
        goals.set(code, code.size() == 1 ? between(10, 40) : between(1, 4));

    // Moves and boss come up twice as often as time and domino. Both limits below are set for any
    // type.
    const std::string type = oneOf("move move time boss boss domino");
    _rules.set("gameType", type).set("elementsChances", chances).set("victory", goals);
    _rules.set("moveLimit", between(8, 20)).set("timeLimit", between(20, 45));
    if (type == "time")
        _rules.set("timeBulbs", parseJson(R"({"61": {"min": 1}})"));
    if (type == "boss")
        _rules.set("bossAttack", Value::listOf(someOf(BOSS_ATTACKS, 0, 3)));
    if (type == "domino") {
        const Value wanted = Value::object(
            {{"id", between(0, COLORS)}, {"type", oneOf("Combo3 match4_comb matchL_comb")}, {"amount", between(1, 4)}});
        _rules.set("domino", Value::object({{"combinations", Value::list({wanted})}}));
    }
}

void MixedLevel::place(std::string word, Slot slot) {
    // The order matters: cover() changes the map, so it may run only when the first cell is free
    // and the word needs more than one.
    if (_elements[slot] != "." || (word == "hive" && !cover(slot, 1)) || (word == "puzzle" && !cover(slot, 2)))
        return;
    if (word[0] == '*')
        word[0] = oneOf(COLOR_LETTERS)[0];
    // For a tall element this puts the word over the "=" that cover() left in the corner.
    _elements.set(slot, word);
    if (const Value settings = settingsOf(word, slot); !settings.isNone())
        list("elementsConfig", slot, settings);
}

/// Takes the cells of an element that is two rows high, if they are free and stand firm.
bool MixedLevel::cover(Slot corner, int width) {
    std::vector<Slot> slots;
    // Counts row by row: a width of 2 gives the offsets {0, 0}, {1, 0}, {0, 1}, {1, 1}.
    for (int cell = 0; cell < 2 * width; ++cell)
        slots.push_back(corner + GridPoint{cell % width, cell / width});
    // All cells are checked before one is taken, so a refusal leaves the map as it was.
    for (const Slot slot : slots)
        if (_elements[slot] != "." || containsText(_marks[slot], "platform"))
            return false;
    for (const Slot slot : slots)
        _elements.set(slot, "=");
    return true;
}

/// None for a kind without any.
Value MixedLevel::settingsOf(const std::string& word, Slot slot) {
    // The angle is a multiple of 45, from 0 to 315.
    const auto aim = [this](int id) {
        return Value::object({{"id", id}, {"angle", 45 * between(0, 7)}, {"enabled", chance(0.5)}});
    };
    if (word == "gun")
        return aim(GUN).set(anyColor(), between(1, 3)).set(anyColor(), 1);
    if (word == "witch")
        return aim(GUN_WITCH).set("period", between(2, 5)).set(oneOf(BULLETS), 50).set(oneOf(BULLETS), 30);
    if (word == "basket")
        return Value::object({{"id", BASKET}, {anyColor(), between(1, 3)}});
    if (word == "chest")
        return Value::object({{"id", CHEST}, {anyColor(), between(1, 8)}});
    if (word == "hive")
        return Value::object({{"id", BEE_HIVE}, {"period", between(1, 5)}, {"life", between(1, 2)}});
    if (word == "ball")
        return Value::object({{"id", BALL}, {"config", roadFrom(slot)}});
    // place() adds no entry to the rules for such a value.
    if (word != "puzzle")
        return {};
    Value petals = Value::object();
    for (int petal = 1; petal <= 8; ++petal)
        petals.set(std::to_string(petal), Value::object({{anyColor(), 1}}));
    return Value::object({{"id", PUZZLE}, {"view", 1}, {"fruits", petals}});
}

/// At least one step, even if that leads into a hole.
Value MixedLevel::roadFrom(Slot start) {
    Value road = Value::list({placeOf(start)});
    Slot slot = start;
    // The length counts the start. A step off the field adds nothing and is drawn again, and the
    // road may cross itself.
    for (const std::size_t length = between(2, 5); road.size() < length;)
        if (const Slot next = slot + NEAR_ORTHOGONAL[between(0, 3)])
            road.push(placeOf(slot = next));
    return road;
}

void MixedLevel::mark(Slot slot, const std::string& word) {
    // Holes stay bare. Elsewhere marks pile up in the order they come, such as "+@spawn+<^y".
    if (_elements[slot] != "#")
        _marks.set(slot, _marks[slot] + "+" + word);
}

void MixedLevel::list(const char* key, Slot slot, Value settings) {
    // Creates the list on first use, so that later entries are appended to it.
    _rules.set(key, _rules[key].orElse(Value::list()));
    _rules[key].push(settings.set("x", slot.x()).set("y", slot.y()));
}

MixedLevel::Words MixedLevel::someOf(std::string_view words, int least, int most) {
    const std::vector<std::string_view> all = split(words, ' ');
    Words chosen;
    // Words are drawn independently, so one can come twice. With a negative least the result may
    // be empty, while oneOf() asks for exactly one and can rely on it.
    for (int count = between(least, most); count > 0; --count)
        chosen.emplace_back(all[between(0, static_cast<int>(all.size()) - 1)]);
    return chosen;
}

} // namespace game
