/*
 * Tests the counters of bombs and what follows when one reaches zero. Idle moves count the bombs
 * down, and a bomb at zero leads to an offer to go on. Accepting winds the bombs up again, while
 * declining against a boss sets off a chain of explosions that must finish before the loss is
 * shown.
 */
#include "match3/elements/bombs/Bomb.h"

#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/IdleMoveTest.h"
#include "match3/board/fruit/FruitFactory.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Bombs = kit::IdleMoveTest;
using Open = StandInDialogs::Open;

/// The bomb at (1, 1) runs out with the first move.
constexpr const char* BOSS_LEVEL = R"({"gameType": "boss", "bossHitPoints": 99, "bombsConfig": {"quantity": 9},
    "elementsConfig": [{"id": 71, "x": 1, "y": 1, "lifeCount": 1}]})";

TEST_F(Bombs, TheCounterComesFromTheEntryThenTheLevelThenTheDefault) {
    const struct {
        const char* level;
        int lifeCount;
        int lives; ///< -1: no bomb is made
    } CASES[] = {
        {R"({"bombsConfig": {"quantity": 7}})", 4, 4},
        {R"({"bombsConfig": {"quantity": 7}})", 0, 7},
        {R"({"bombsConfig": {"quantity": 7}})", -3, 0},
        {R"({"bombsConfig": {}})", 0, 10},
        {"{}", 4, 4},
        {"{}", 0, -1},
    };
    for (const auto& [level, lifeCount, lives] : CASES) {
        playStill("r", level);
        // A count of 0 in the entry means none was given, so the level's quantity is used, or 10
        // if the level has a bomb section without one. A negative count is kept from falling below
        // 0.
        const Ref<Fruit> bomb = FruitFactory::create(RANK_BOMB + COLOR_RED, Value::object({{"lifeCount", lifeCount}}));
        EXPECT_EQ(bomb ? bomb.as<Bomb>()->lives() : -1, lives) << level << lifeCount;
    }
}

TEST_F(Bombs, OnlyMovesCountAndNotUnderLeavesOrBehindDoors) {
    playStill("rBomb gBomb+chain1 bBomb+maple1 yBomb+<>^_r", R"({"bombsConfig": {"quantity": 5}})");
    // A step without a move, which must leave the counters alone; the two idle moves then take 5
    // to 3.
    game().skipStep();
    settle();
    idleMove(2);
    std::vector<int> counters;
    for (const Fruit* bomb : field().getBombs())
        counters.push_back(the<Bomb>(bomb->slot()).lives());
    EXPECT_THAT(counters, testing::ElementsAre(3, 3, 5, 5));
}

TEST_F(Bombs, TwoAtZeroMakeOneOfferAndGoingOnWindsAllUp) {
    playStill("rBomb gBomb bBomb",
              R"({"bombsConfig": {"quantity": 1}, "elementsConfig": [{"id": 75, "x": 2, "y": 0, "lifeCount": 4}]})");
    idleMove();
    EXPECT_THAT(takeTasks(), testing::ElementsAre("TaskLose@1"));
    EXPECT_TRUE(dialogs().isFromBomb());
    dialogs().accept();
    settle();
    EXPECT_EQ(dialogs().open(), Open::None);
    // Going on adds 5 to every bomb, not just to those at zero: 0 becomes 5, and the third bomb,
    // at 3 after the move, becomes 8.
    EXPECT_EQ(the<Bomb>({0, 0}).lives(), 5);
    EXPECT_EQ(the<Bomb>({2, 0}).lives(), 8);
}

TEST_F(Bombs, TheCounterAboveAChainFollowsItsBombAndGoesWithIt) {
    playStill("rBomb+chain1", R"({"bombsConfig": {}})");
    ASSERT_EQ(field().animationLayer()->count(), 1);
    const Ref<DisplayObject> counter = field().animationLayer()->at(0);
    // The counter lies in the animation layer and not inside the bomb, so it has to be moved and
    // removed along with it.
    at({0, 0})->setPosition(30, 40);
    EXPECT_EQ(counter->position(), at({0, 0})->center());
    field().delFruit(at({0, 0}));
    EXPECT_FALSE(counter->parent());
}

TEST_F(Bombs, GivingUpAgainstABossWaitsForTheWholeChainOfExplosions) {
    playStill("g  y     w\n"
              "b  rBomb gBomb bBomb y yBomb\n"
              "gS comb  w+chain1",
              BOSS_LEVEL);
    idleMove();
    const std::string before = board();
    // Empties the list of tasks, so that the later check sees just what the explosions bring.
    takeTasks();
    const auto began = nowMs();
    dialogs().decline();
    EXPECT_EQ(Bomb::explodingBombs(), 2);
    settle();

    // Three go off 200 ms apart; the one beyond the yellow piece stays.
    EXPECT_NEAR(nowMs() - began, 2 * 200 + MISSING_ART_MS + 50, 51);
    EXPECT_EQ(dialogs().open(), Open::Loss);
    EXPECT_THAT(takeTasks(true), testing::IsEmpty());
    // The explosions take no pieces off the board. They push the free neighbours aside, such as
    // the blue one by half a cell to the left.
    EXPECT_EQ(board(), before);
    EXPECT_NEAR(at({0, 1})->x(), -HALF_CELL, 0.01);
    for (const Slot unmoved : {Slot(0, 2), Slot(1, 2), Slot(2, 2), Slot(5, 1)})
        EXPECT_EQ(at(unmoved)->position(), unmoved.corner()) << unmoved.toString();
}

TEST_F(Bombs, ExplosionsCutShortDoNotReachTheNextGame) {
    playStill("g y\n b rBomb gBomb", BOSS_LEVEL);
    idleMove();
    dialogs().decline();
    // Well short of the 200 ms after which the next bomb would go off.
    step(50);
    game().restartLevel();
    EXPECT_EQ(Bomb::explodingBombs(), 0);
    step(2000);
    // A leftover explosion would end the new game with a loss, which would be recorded here.
    EXPECT_TRUE(saves().endings.empty());
}

} // namespace
} // namespace game
