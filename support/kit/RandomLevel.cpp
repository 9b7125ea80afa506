#include "kit/RandomLevel.h"

#include "core/util/Printable.h"
#include "core/util/Utils.h"
#include "engine/base/Random.h"
#include "rules/Slot.h"

#include <algorithm>

namespace kit {
namespace {

using namespace game;

constexpr std::string_view ELEMENTS =
    "r g b r- g| bT yL r2 g3 bTime rS wS yS gS bS vS rSpirit wStamp yBomb gFrog amulet1 amulet2 air water fire earth "
    "cloud1 cloud2 cloud3 rCloud flower1 flower4 butterfly1 butterfly3 stone1 stone2 treasure1 treasure2 doll chest "
    "yChest gun witch basket bee hive puzzle comb opener switcher ball";
constexpr std::string_view EFFECTS = "chain1 chain2 chain3 maple1 maple3 fog ice1 ice2 tray dolls";
constexpr std::string_view SPAWNS = "spawn spawn air water fire earth exit exit blocker blocker stamp stampRand frog "
                                    "ball ballExit butterfly chest spirit spiritRand doll";
constexpr std::string_view DRAWN = "1 2 3 4 5 6 1 2 3 4 5 6 71 124 171 182 93 2003";
constexpr std::string_view GOALS =
    "1 4 70 80 90 101 103 106 110 112 113 115 116 117 118 123 126 127 128 140 150 160 170 190 200 201";
constexpr std::string_view SHOTS = "1 42 71 84 93 105 110 116 117 124 127 131 141 150 152 161 171 182 191 200";

bool chance(double share) {
    return eng::random() < share;
}

/// One of the words of a list.
std::string oneOf(std::string_view words) {
    int skip = Utils::randRange(0, static_cast<int>(std::count(words.begin(), words.end(), ' ')));
    while (skip-- > 0)
        words.remove_prefix(words.find(' ') + 1);
    return std::string(words.substr(0, words.find(' ')));
}

/// The inside of an object: some of the codes, each with an amount.
std::string amounts(std::string_view codes, int mostKeys, int mostAmount) {
    std::string text;
    for (int count = Utils::randRange(1, mostKeys); count > 0; --count)
        text += concat("\"", oneOf(codes), "\": ", Utils::randRange(1, mostAmount), count > 1 ? ", " : "");
    return text;
}

/// Draws the slots one by one, and keeps the entries that they need.
class Author {
public:
    std::string word(Slot slot) {
        std::string word = chance(_holes) ? "#" : chance(_elements) ? oneOf(ELEMENTS) : ".";
        configure(word, slot);
        if (chance(_effects))
            word += "+" + oneOf(EFFECTS);
        if (chance(_spawns))
            word += "+@" + spawn(slot);
        if (chance(_doors))
            word += "+" + oneOf("< > ^ _ <^ >_ <>^_") + oneOf("r g");
        if (chance(_flying)) {
            word += "+platform";
            _platforms += concat("{", place(slot), R"(, "period": 1, "path": [)", near(slot), R"(], "slaves": [)",
                                 slot.index() + 1, "]}, ");
        }
        return word;
    }

    std::string extra() const {
        const std::string type = oneOf("move move time boss comb domino");
        return concat(R"({"gameType": ")", type, R"(", "timeLimit": 20, "bossHitPoints": 40, "victoryScore": 500,
            "domino": {"combinations": [{"id": 0, "amount": 9}]}, "victory": {)",
                      amounts(GOALS, 4, 6), R"(}, "bossAttack": {)", amounts(SHOTS, 4, 1), R"(}, "elementsChances": {)",
                      amounts(DRAWN, 12, 1), R"(}, "groundConfig": [)", _platforms, R"({}], "elementsConfig": [)",
                      _entries, R"({}], "ballDrop": [)", _ballDrops,
                      R"({}], "bombsConfig": {"maxBomb": 2, "quantity": 5}, "stamp": {"min": 2, "max": 9},
            "chest": {"2": {"min": 1, "max": 3}, "5": {"min": 2}}, "frogs": {"min": 2}, "timeBulbs": {"61": {"min": 1}},
            "voodoo": {"min": 2, "max": 5, "interval": 1}, "ingridients": {"90": {"min": 2, "max": 4},
            "170": {"min": 1, "max": 3}, "101": {"min": 1}, "103": {"min": 2}, "201": {"min": 1}}})");
    }

private:
    static double density(double most) { return chance(0.5) ? eng::random() * most : 0; }
    static std::string place(Slot slot) { return concat(R"("x": )", slot.x(), R"(, "y": )", slot.y()); }
    static int near(Slot slot) { return slot.index() + std::stoi(oneOf("-9 -1 1 9 9 10 2")); }

    static std::string road(Slot slot) {
        std::string steps = concat("{", place(slot), "}");
        for (int count = Utils::randRange(0, 5); count > 0; --count) {
            slot = Slot::fromIndex(near(slot));
            steps += concat(", {", place(slot), "}");
        }
        return concat(R"("config": [)", steps, "]");
    }

    void configure(const std::string& element, Slot slot) {
        const auto add = [&](int id, const std::string& keys) {
            _entries += concat(R"({"id": )", id, ", ", place(slot), ", ", keys, "}, ");
        };
        const std::string colors = amounts("1 2 3 4", 2, 2);
        const std::string aim =
            concat(R"(, "angle": )", 45 * Utils::randRange(0, 7), R"(, "enabled": )", oneOf("true false"));
        if (element == "gun")
            add(GUN, colors + aim);
        else if (element == "witch")
            add(GUN_WITCH, amounts(SHOTS, 4, 50) + aim + R"(, "period": 1)");
        else if (element == "opener" || element == "switcher")
            add(DOOR_BUTTON_1, colors + R"(, "state1": true, "state2": )" + oneOf("true false"));
        else if (element == "basket" || element == "chest")
            add(BASKET, colors);
        else if (element == "hive")
            add(BEE_HIVE, R"("period": 1, "life": 2)");
        else if (element == "ball")
            add(BALL, road(slot));
    }

    std::string spawn(Slot slot) {
        const std::string name = oneOf(SPAWNS);
        if (name == "ball")
            _ballDrops += concat(R"({"id": 11, )", place(slot), ", ", road(slot), "}, ");
        return name;
    }

    double _holes = density(0.5), _elements = density(0.4), _effects = density(0.3), _spawns = density(0.3),
           _doors = density(0.5), _flying = density(0.15);
    std::string _platforms, _entries, _ballDrops;
};

} // namespace

RandomLevel::RandomLevel(int smallestSide) {
    const int width = Utils::randRange(smallestSide, FIELD_MAX_SIZE);
    const int height = Utils::randRange(smallestSide, FIELD_MAX_SIZE);
    Author author;
    for (Slot slot : ALL_SLOTS)
        if (slot.x() < width && slot.y() < height)
            drawing += author.word(slot) + (slot.x() == width - 1 ? "\n" : " ");
    extra = author.extra();
}

} // namespace kit
