/*
 * Tests chests, which need one strong hit or two plain ones and then turn pieces on the board into
 * the colours of their bottles. A chest's entry maps colours to numbers of bottles. Free plain
 * pieces that no goal wants are used up first. After each opening the tests compare the board, or
 * count pieces where chance decides which ones change.
 */
#include "match3/elements/chests/Chest.h"

#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

class Chests : public kit::LevelTest {
protected:
    /// Red is the goal, and so are the colours of the spare move. Nothing enters the board.
    void playWith(std::string_view drawing, const std::string& chests = "") {
        // The goals of 99 are out of reach, so the level does not end while a chest is being
        // opened.
        play(withSpareMove(drawing),
             R"({"elementsChances":{},"victory":{"1":99,"2":99,"6":99},"elementsConfig":[)" + chests + "]}");
    }
    int plainPieces(int color) const { return static_cast<int>(field().getFruitsByType(color).size()); }
    // Asks the generator's own tally, which has to agree with the board after a chest has gone.
    int chestsOnBoard(int color) const { return field().generator().count(Counted::Chest, color).onBoard; }
};

TEST_F(Chests, AStrongHitOpensItAtOnceAndAPlainOneTheSecondTime) {
    const struct {
        int initiator, booster;
        bool strong;
    } CASES[] = {
        {NO_INITIATOR, NO_BOOSTER, false}, {RANK_L + 1, NO_BOOSTER, false}, {RANK_T + 1, NO_BOOSTER, false},
        {FRUIT_S_S, NO_BOOSTER, false},    {RANK_4H + 1, NO_BOOSTER, true}, {RANK_4V + 1, NO_BOOSTER, true},
        {FRUIT_RED_S, NO_BOOSTER, true},   {GUN, NO_BOOSTER, true},         {NO_INITIATOR, BOOSTER_FIREBALL, true}};
    for (const auto& test : CASES) {
        SCOPED_TRACE(test.initiator);
        playWith("bChest g");
        // Holds a reference, so that the chest can still be asked whether it was disposed after
        // leaving the board.
        const Ref<Fruit> chest = at({0, 0});
        hit({0, 0}, test.initiator, test.booster);
        // A strong hit has opened the chest already, and the second hit then falls on an empty
        // cell. After a plain one the second hit does the work, and both ways end with the green
        // piece turned blue.
        EXPECT_EQ(chestsOnBoard(COLOR_BLUE), test.strong ? 0 : 1);
        hit({0, 0});
        EXPECT_EQ(board(1), ". b\n");
        EXPECT_TRUE(chest->disposed());
    }
}

TEST_F(Chests, AMatchNextToItCracksItUnlessItIsCovered) {
    for (const std::string cover : {"", "+maple3", "+fog"}) {
        playWith("bChest" + cover + " g g y g");
        // Puts three greens at 1, 2 and 3, right beside the chest, which loses one of its two
        // lives if nothing covers it.
        swap({3, 0}, {4, 0});
        EXPECT_EQ(dynamic_cast<Chest&>(*at({0, 0})).life(), cover.empty() ? 1 : 2) << cover;
    }
}

TEST_F(Chests, ItTakesFreePlainPiecesThatNoGoalWantsFirst) {
    // The two blue bottles go to the green piece at 2 and to y2 at 6. Red is a goal, and the
    // chained, the y| and the stamp piece are passed over.
    playWith("chest r g g+chain1 y| b y2 gStamp", R"({"x":0,"y":0,"2":0,"5":2,"6":7})");
    hit({0, 0}, GUN);
    EXPECT_EQ(board(1), ". r b g+chain1 y| b b gStamp\n");
}

TEST_F(Chests, ChanceChoosesAmongMorePiecesThanItHasBottles) {
    playWith("chest r y b y b", R"({"x":0,"y":0,"4":2})");
    // Four pieces are free for two bottles, so the count is checked and not the places; the red
    // one must stay.
    hit({0, 0}, GUN);
    EXPECT_EQ(plainPieces(COLOR_GREEN), 2);
    EXPECT_EQ(at({1, 0})->color(), COLOR_RED);

    playWith("chest r y r w", R"({"x":0,"y":0,"4":2})"); // only the yellow one is free
    // The yellow piece takes one bottle, and the other has to fall back on a piece of a goal's
    // colour.
    hit({0, 0}, GUN);
    EXPECT_EQ(plainPieces(COLOR_GREEN), 2);
}

TEST_F(Chests, ChestsThatOpenTogetherShareOneTaskAndAPieceTakesOneColour) {
    playWith("chest chest y", R"({"x":0,"y":0,"4":1},{"x":1,"y":0,"5":1})");
    game().taskManager()->addTask(make<TaskRemoveOne>(at({1, 0})), 5);
    // Both chests open before the turn runs, with a single yellow piece between a green bottle and
    // a blue one. It may become either, and exactly one piece of these colours must result.
    for (const Slot slot : {Slot(0, 0), Slot(1, 0)})
        at(slot)->damage({.initiatorType = GUN});
    game().skipStep();
    settle();
    EXPECT_THAT(takeTasks(), testing::Contains("TaskChestRemove@5").Times(1));
    EXPECT_EQ(plainPieces(COLOR_GREEN) + plainPieces(COLOR_BLUE), 1);
    EXPECT_EQ(at({2, 0})->fruitScale(), 1);
}

TEST_F(Chests, WithNothingToConvertOnlyThePauseHoldsTheTurn) {
    playWith("chest g", R"({"x":0,"y":0})");
    const double begin = nowMs();
    hit({0, 0}, GUN);
    EXPECT_LT(nowMs() - begin, 1000);
    EXPECT_EQ(board(1), ". g\n");
}

TEST_F(Chests, AChestThatItsLevelLeftOpenDoesNotSwallowTheNext) {
    playWith("bChest g");
    // Opens the chest without letting its task run, so the next level begins while that is
    // pending.
    at({0, 0})->damage({.initiatorType = GUN});
    playWith("bChest g");
    hit({0, 0}, GUN);
    EXPECT_EQ(board(1), ". b\n");
}

TEST_F(Chests, AGeneratorBelowTheTopRowYieldsItsChest) {
    play(withSpareMove("r+@spawn\ng\nb+@chest\ny"), R"({"chest":{"4":{"min":1,"max":3}}})");
    // Empties the cell below the chest generator, so that the column moves down and the generator,
    // in the third row, has to supply a piece.
    hit({0, 3});
    run(make<TaskFall>());
    const std::vector<Fruit*> chests = field().getFruitsByType(CHEST);
    ASSERT_EQ(chests.size(), 1) << board();
    EXPECT_EQ(dynamic_cast<Chest&>(*chests[0]).dropCount(), 3);
    EXPECT_EQ(chestsOnBoard(COLOR_GREEN), 1);
}

} // namespace
} // namespace game
