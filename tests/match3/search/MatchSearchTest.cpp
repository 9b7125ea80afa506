#include "kit/BoardTest.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/search/FieldMath.h"
#include "match3/search/Suggest.h"

using namespace game;
using Matches = kit::BoardTest;
using Moves = kit::BoardTest;

namespace {

/// Each match as its shape and its transform point.
std::string matchesOf(const FruitField& field) {
    std::string text;
    for (const Combination& match : FieldMath::getAllCombinations(field))
        text += concat(text.empty() ? "" : " ", shapeName(match.shape), "@", match.transformPoint.x(),
                       match.transformPoint.y());
    return text;
}

std::vector<int> indicesOf(const std::vector<Slot>& slots) {
    std::vector<int> indices;
    for (Slot slot : slots)
        indices.push_back(slot.index());
    return indices;
}

struct Pairing : Fruit {
    explicit Pairing(int color) : Fruit(RANK_S + color, color) {}
    bool canActivatePairWith(const Fruit& other) const override { return other.isSuperFruit(); }
};

struct Graded : Fruit {
    explicit Graded(int level) : Fruit(AMULET_1, COLOR_AMULET), level(level) {}
    int gradation() const override { return level; }
    int level;
};

} // namespace

TEST_F(Matches, TheFirstPatternToFitTakesItsCells) {
    const std::pair<const char*, const char*> CASES[] = {{"r r g r", ""},
                                                         {"r r- rStamp", "Combo3@10"},
                                                         {"r r r r", "Combo4H@10"},
                                                         {"r\nr\nr\nr", "Combo4V@01"},
                                                         {"r r r r r r", "Combo5@20"},
                                                         {"r r r r r r r r", "Combo5@20 Combo3@60"},
                                                         {"r r r\n. r .\n. r .", "ComboT@10"},
                                                         {". . r\nr r r\n. . r", "ComboT@21"},
                                                         {". r .\n. r .\nr r r", "ComboT@12"},
                                                         {"r . .\nr r r\nr . .", "ComboT@01"},
                                                         {"r r r\nr . .\nr . .", "ComboL@00"},
                                                         {"r r r\n. . r\n. . r", "ComboL@20"},
                                                         {"r . .\nr . .\nr r r", "ComboL@02"},
                                                         {". . r\n. . r\nr r r", "ComboL@22"},
                                                         {"r r r\nr r .\nr r .", "ComboL@00"},
                                                         {". r .\nr r r\n. r .", "Combo3@11"},
                                                         {". g g g\nb b b .", "Combo3@11 Combo3@20"},
                                                         {". . . . . . . r r\nr . . . . . . . .", ""},
                                                         {"rSpirit rSpirit rSpirit", ""},
                                                         {"rSpirit r rSpirit", "Combo3@10"},
                                                         {"air air air", ""},
                                                         {"r r+chain2 r", "Combo3@10"},
                                                         {"r r+chain3 r", ""},
                                                         {"r r+fog r", ""},
                                                         {"r r+maple1 r", ""},
                                                         {"r r+>b r r r", "Combo3@30"},
                                                         {"r+<^_b r+^_b r+>^_b", "Combo3@10"}};
    for (const auto& [drawing, expected] : CASES)
        EXPECT_EQ(matchesOf(build(drawing)), expected) << drawing;
}

TEST_F(Matches, AmuletsMatchTheirOwnGradationOnly) {
    FruitField& field = build(". . . .");
    for (int x = 0; x < 4; ++x)
        field.addFruit(make<Graded>(x == 0 ? 2 : 1), Slot(x, 0));
    EXPECT_EQ(matchesOf(field), "Combo3@20");
    EXPECT_EQ(FieldMath::getAllCombinations(field)[0].color, COLOR_AMULET);
}

TEST_F(Matches, NeighboursAreOnTheBoardAndTheInnerCornerCountsTwice) {
    const Combination match = FieldMath::getAllCombinations(build("r r r\nr . .\nr . ."))[0];
    EXPECT_EQ(indicesOf(match.cellsCoordinates), (std::vector{0, 1, 2, 9, 18}));
    EXPECT_EQ(indicesOf(match.adjacentCellsCoordinates()), (std::vector{10, 3, 11, 10, 19, 27}));
    EXPECT_EQ(indicesOf(match.cellsCoordinatesElements), (std::vector{3, 27}));
}

TEST_F(Moves, TheHintShowsTheThreeThatWouldLineUp) {
    const FruitField& field = build("r r g r");
    EXPECT_THAT(
        Suggest::searchPotentialComboFruits(field),
        testing::ElementsAre(field.getFruitAt(Slot(0, 0)), field.getFruitAt(Slot(1, 0)), field.getFruitAt(Slot(3, 0))));
    EXPECT_EQ(kit::boardText(field), "r r g r\n");
}

TEST_F(Moves, NeedTwoFreeElementsAndAnOpenWay) {
    for (const char* drawing : {"r r g+chain1 r", "r r g r+fog", "r r flower1 r", "r r . r", "r r g+>b r", "r r+>b g r",
                                "r+<^_b r+^_b g+^_b r+>^_b"})
        EXPECT_TRUE(Suggest::searchPotentialComboFruits(build(drawing)).empty()) << drawing;
    for (const char* drawing : {"r+chain2 r g r", "r r air r"})
        EXPECT_EQ(Suggest::allMoves(build(drawing)).size(), 1u) << drawing;

    const FruitField& field = build("r r g+>b r");
    EXPECT_TRUE(Suggest::canSwapFruits(field, field.getFruitAt(Slot(2, 0)), field.getFruitAt(Slot(3, 0))))
        << "the door is the caller's business";
}

TEST_F(Moves, TwoSupersAreAlwaysAMove) {
    FruitField& field = build(". . g");
    field.addFruit(make<Pairing>(COLOR_RED), Slot(0, 0));
    field.addFruit(make<Pairing>(COLOR_BLUE), Slot(1, 0));
    EXPECT_EQ(Suggest::searchPotentialComboFruits(field).size(), 2u);
}
