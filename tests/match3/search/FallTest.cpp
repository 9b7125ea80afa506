#include "kit/BoardTest.h"
#include "match3/search/FallSuggest.h"
#include "match3/search/FieldMath.h"
#include "match3/search/FillSuggest.h"

using namespace game;
using Fall = kit::BoardTest;
using StartFill = kit::BoardTest;

namespace {

/// Whatever enters is violet.
constexpr const char* ONLY_VIOLET = R"({"elementsChances": {"6": 1}})";
constexpr const char* NOTHING_ENTERS = R"({"elementsChances": {}})";

/// "01>02" is a move, "+00" an entry; steps are parted by bars.
std::string textOf(const FallPlan& plan) {
    std::string text;
    for (const std::vector<FruitFallStep>& step : plan) {
        text += &step == &plan.front() ? "" : "| ";
        for (const FruitFallStep& move : step)
            text += concat(move.created ? "+" : concat(move.from.x, move.from.y, ">"), move.to.x, move.to.y, " ");
    }
    return text.substr(0, text.size() - 1);
}

} // namespace

TEST_F(Fall, GoesStepByStep) {
    const std::pair<const char*, const char*> CASES[] = {{"r g", ""},
                                                         {"r\n.\n.", "00>01 +00 | 01>02 00>01 +00"},
                                                         {"r\n#\ncloud1\n.", "00>03 +00"},
                                                         {"#\n.", "+01"},
                                                         {"r doll g\nb . y", "00>11 +00"},
                                                         {"r+chain1 doll g\nb . y", "20>11 +20"},
                                                         {"r doll g\nb . y\nw . w", "01>12 00>01 +00 20>11 +20"},
                                                         {"doll\n.+@spawn\n.", "+01 | 01>02 +01"},
                                                         {"cloud1+@spawn\n.", "+01"},
                                                         {"r\n.+@air", "+01"},
                                                         {"air\n.+@air", "00>01 +00"}};
    for (const auto& [drawing, expected] : CASES)
        EXPECT_EQ(textOf(FallSuggest::calc(build(drawing, ONLY_VIOLET))), expected) << drawing;
}

TEST_F(Fall, StopsAtWhatHoldsOrShuts) {
    for (const char* drawing : {"r+tray\n.", "r+chain1\n.", "r+maple1\n.", "r+fog\n.", "r\n.+fog", "r+_b\n.", "r\n.+^b",
                                "r\n.+_b", "r\nflower1\n.", "r+<>^b\n.+<>_b", "r r\nhive g\n= b"})
        EXPECT_EQ(textOf(FallSuggest::calc(build(drawing, NOTHING_ENTERS))), "") << drawing;
}

TEST_F(Fall, NothingEntersWhereNoElementMayStand) {
    const std::pair<const char*, const char*> CASES[] = {
        {".+<>^_b+@spawn", "."}, {"hive\n=+@spawn", "hive\n="}, {"doll\n#+@spawn\n.", "doll\n#\nv"}};
    for (const auto& [before, after] : CASES) {
        FruitField& field = build(before, ONLY_VIOLET);
        FallSuggest::calc(field);
        EXPECT_EQ(kit::elementsText(field), kit::tidy(after));
        EXPECT_EQ(field.countFruits([](Fruit& fruit) { return fruit.cell()->isWhiteCell(); }), 0);
    }
}

TEST_F(Fall, NewElementsWaitHiddenAboveTheirEntry) {
    FruitField& field = build("r\n.");
    FallSuggest::calc(field);
    const Fruit& entering = *field.getFruitAt(Slot(0, 0));
    EXPECT_FALSE(entering.visible());
    EXPECT_EQ(entering.y(), -CELL_WIDTH);
    EXPECT_EQ(field.getFruitAt(Slot(0, 1))->y(), 0);
}

TEST_F(Fall, AChestGeneratorBelowTheTopRowYieldsItsChest) {
    FruitField& field = build("r\n.+@chest", R"({"chest": {"2": {"min": 1, "max": 3}}})");
    FallSuggest::calc(field);
    EXPECT_EQ(kit::elementsText(field), "r\nchest\n");
}

TEST_F(Fall, NewPiecesAvoidAThreeWithThoseOfTheSameStep) {
    const char* twoColors = R"({"elementsChances": {"1": 1, "2": 1}})";
    for (int round = 0; round < 30; ++round) {
        for (const char* drawing : {". . . . . . . . .", "r\nr\n."}) {
            FruitField& field = build(drawing, twoColors);
            FallSuggest::calc(field);
            EXPECT_TRUE(FieldMath::getAllCombinations(field).empty()) << kit::boardText(field);
        }
    }
    FruitField& oneColor = build(". . . .", ONLY_VIOLET);
    FallSuggest::calc(oneColor);
    EXPECT_EQ(kit::boardText(oneColor), "v v v v\n");
}

TEST_F(StartFill, LeavesAloneWhatTheAuthorMade) {
    FruitField& field = build("v v . hive .+@blocker\n"
                              "# . # =    .",
                              R"({"elementsChances": {"4": 1, "6": 1}})");
    FillSuggest(field).fill();
    EXPECT_THAT(kit::elementsText(field), testing::MatchesRegex("v v g hive \\.\n# [gv] # = [gv]\n"));

    FruitField& ready = build("r r r .", ONLY_VIOLET);
    EXPECT_TRUE(FillSuggest(ready).tryFillEmptyCells());
    EXPECT_EQ(kit::boardText(ready), "r r r v\n");
}

TEST_F(StartFill, StampsAndSpiritsSurviveTheBreakingOfMatches) {
    const std::string row = ".+@stamp .+@stamp .+@spirit .+@spirit . .\n";
    for (int round = 0; round < 20; ++round) {
        FruitField& field = build(row + ". . . . . .\n. . . . . .", R"({"elementsChances": {"1": 1, "2": 1, "3": 1},
            "stamp": {"min": 2, "max": 2}, "ingridients": {"90": {"min": 2, "max": 2}}})");
        FillSuggest(field).fill();
        EXPECT_EQ(field.getFruitsByRank(RANK_STAMP).size(), 2u) << kit::boardText(field);
        EXPECT_EQ(field.getFruitsByRank(SPIRIT).size(), 2u) << kit::boardText(field);
    }
}

TEST_F(StartFill, ThePreFallEndsOnAFullBoardWithoutAMatch) {
    const std::string empty = ".+@blocker .+@blocker .+@blocker .+@blocker .+@blocker\n";
    for (int round = 0; round < 20; ++round) {
        FruitField& field = build(". . . . .\n. . . . .\n" + empty + empty);
        FillSuggest fill(field);
        fill.fill();
        ASSERT_TRUE(fill.needPreFall());
        fill.calcPreFall();
        EXPECT_EQ(field.getAllFruits().size(), 20u);
        EXPECT_TRUE(FieldMath::getAllCombinations(field).empty());
        for (const Fruit* fruit : field.getAllFruits()) {
            const bool entering = fruit->slot().y() < 2;
            EXPECT_EQ(fruit->visible(), !entering);
            EXPECT_EQ(fruit->y(), (entering ? -2 : fruit->slot().y() - 2) * CELL_WIDTH);
        }
    }
}
