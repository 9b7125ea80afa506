/*
 * Tests bees, the honeycombs they leave behind and the two-cell hives that release them. Most
 * tests make idle moves, which let a turn pass without a match, and then read lives, periods, the
 * board or the names of the tasks that ran. A hive counts moves down and sends a bee onto a plain
 * piece; a bee eats a neighbour each turn and leaves a honeycomb in its old cell. The last test
 * runs the hive's skin alone on the stage.
 */
#include "match3/elements/bees/Bee.h"

#include "engine/display/Stage.h"
#include "engine/time/Run.h"
#include "kit/IdleMoveTest.h"
#include "kit/Packs.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/bees/Beehive.h"
#include "match3/elements/bees/BeehiveAnimation.h"
#include "match3/search/Suggest.h"
#include "standin/BoardInspection.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Bees = kit::IdleMoveTest;
using Hives = kit::IdleMoveTest;
using Honeycombs = kit::IdleMoveTest;

TEST_F(Bees, WhatAHitCosts) {
    // A bee starts with three lives. An ordinary hit takes one, the gun takes them all, and two of
    // the initiators take nothing.
    const std::pair<int, int> LIVES_LEFT[] = {
        {NO_INITIATOR, 2}, {RANK_4H + COLOR_RED, 2}, {FRUIT_S_S, 2}, {FRUIT_YELLOW_S, 2},
        {FRUIT_RED_S, 3},  {FRUIT_VIOLET_S, 3},      {GUN, 0}};
    for (const auto& [initiator, lives] : LIVES_LEFT) {
        playStill("bee", R"({"victory": {"116": 5}})");
        const Bee& bee = the<Bee>({0, 0});
        hit({0, 0}, initiator);
        EXPECT_EQ(bee.lives(), lives) << initiator;
        EXPECT_EQ(collected(BEE), lives == 0) << initiator;
    }
}

TEST_F(Bees, APieceOfTheMatchBesideItHurtsItOnlyOnceUntilItsNextTurn) {
    playStill("r- bee comb b-", R"({"elementsConfig": [{"id": 116, "x": 1, "y": 0, "lifeCount": 9}]})");
    Bee& bee = the<Bee>({1, 0});
    // Passes the piece itself as the source of the damage, since the bee tells repeated hits apart
    // by it.
    const auto explodeOverIt = [&](Fruit* line) { bee.damage({line->fruitType(), NO_BOOSTER, line}); };
    Fruit* matched = at({0, 0});
    // From 9 lives the match takes one. The same piece exploding is then free, a second piece
    // takes one more, and its repeat is free again, which makes 7.
    bee.burnNearCombination(COLOR_RED, {matched->cell()});
    explodeOverIt(matched);
    EXPECT_EQ(bee.lives(), 8);
    explodeOverIt(at({3, 0}));
    explodeOverIt(at({3, 0}));
    EXPECT_EQ(bee.lives(), 7);
    // A new turn forgets who has already hurt the bee, so the same piece costs a life again.
    idleMove();
    explodeOverIt(at({3, 0}));
    EXPECT_EQ(bee.lives(), 6);
}

TEST_F(Bees, EatAPieceUncountedAndLeaveAHoneycomb) {
    for (const std::string prey : {"r", "r-", "rS", "rTime"}) {
        playStill("bee " + prey + " g");
        idleMove();
        // The bee now stands where its prey was and has not gone on to the green piece: it takes
        // one step a turn.
        EXPECT_EQ(board(1), kit::tidy("comb bee g")) << prey;
        EXPECT_THAT(takeTasks(), testing::ElementsAre("TaskBeeMove@10"));
        EXPECT_EQ(collected(FRUIT_RED), 0);
        EXPECT_EQ(findFlaw(field()), "");
    }
}

TEST_F(Bees, StayWhenThereIsNothingToEat) {
    for (const std::string beside : {"comb", "bee", "rBomb", "rFrog", "flower1", "butterfly1", "rCloud", "stone1",
                                     "amulet1", "r+chain1", "r+fog", "r+maple1", "r+<r"}) {
        // The bee has a hole above it and the piece under test at its right. The last entry is a
        // plain red piece that has just a door between them.
        playStill("# comb\n bee " + beside, R"({"bombsConfig": {}})");
        const Fruit* bee = at({0, 1});
        idleMove();
        EXPECT_EQ(bee->slot(), Slot(0, 1)) << beside;
    }
}

TEST_F(Bees, ABoardThatTheyLeaveWithoutAMoveIsReshuffled) {
    play("r r b        r\n"
         "y r g+chain1 bee\n"
         "g b y\n"
         "r g b");
    for (Fruit* piece : field().getAllFruits())
        piece->poseByEditor = false; // or a match could not be broken
    // The red piece above is free to eat while the green one on the left is chained, so the bee
    // goes up. That leaves no move, and the shuffle follows in the same turn without displacing
    // the bee.
    idleMove();
    EXPECT_THAT(takeTasks(), testing::ElementsAre("TaskBeeMove@10", "TaskShuffle@11"));
    EXPECT_EQ(at({3, 0})->fruitType(), BEE);
    EXPECT_FALSE(Suggest::allMoves(field()).empty());
}

TEST_F(Honeycombs, GoOnlyWithAPlainRemovalStraightBesideThem) {
    // Four honeycombs. Two touch the red piece, and the lower one of these is shut in by doors, so
    // a plain removal of the red piece takes one and leaves 3.
    const char* DRAWING = "r comb comb\n comb+<>^_r comb";
    const struct {
        Slot slot;
        int initiator, booster, combsLeft;
    } CASES[] = {
        {{0, 0}, NO_INITIATOR, NO_BOOSTER, 3},       {{0, 0}, RANK_4H + COLOR_RED, NO_BOOSTER, 4},
        {{0, 0}, NO_INITIATOR, BOOSTER_FIREBALL, 4}, {{1, 0}, RANK_4H + COLOR_RED, NO_BOOSTER, 3},
        {{0, 1}, NO_INITIATOR, NO_BOOSTER, 4},
    };
    for (const auto& [slot, initiator, booster, combsLeft] : CASES) {
        playStill(DRAWING);
        // A line that strikes a honeycomb directly removes that one alone, and a plain hit on the
        // one behind doors removes nothing.
        hit(slot, initiator, booster);
        EXPECT_EQ(count(HONEYCOMB), combsLeft) << slot.toString() << initiator << booster;
    }
}

TEST_F(Hives, OnlyGunsAndBoostersHurtThemOnEitherCell) {
    const struct {
        int initiator, booster, life;
    } CASES[] = {{NO_INITIATOR, NO_BOOSTER, 2},
                 {RANK_4V + COLOR_RED, NO_BOOSTER, 2},
                 {GUN, NO_BOOSTER, 1},
                 {NO_INITIATOR, BOOSTER_FROZEN, 0},
                 {NO_INITIATOR, BOOSTER_LIGHTING, 0}};
    // Row 0 is the upper cell of the hive and row 1 the lower; both must lead to the same life.
    for (const int row : {0, 1}) {
        for (const auto& [initiator, booster, life] : CASES) {
            playStill("hive\n =");
            const Beehive& hive = the<Beehive>({0, 0});
            hit({0, row}, initiator, booster);
            EXPECT_EQ(hive.life(), life) << row << initiator << booster;
            // A hive without life must free both of its cells, not just the one that was hit.
            EXPECT_EQ(board(2), kit::tidy(life > 0 ? "hive\n =" : ".\n ."));
        }
    }
}

TEST_F(Hives, AShotAlongTheColumnTakesOneLife) {
    playStill("comb\n hive\n =");
    // Both removals name the piece at the top as their source, so the hive can tell that they
    // belong to one shot. Counting each cell would take its life from 2 to 0.
    for (const int row : {1, 2})
        run(make<TaskRemoveOne>(field().getCellAt({0, row}), Shape::None, GUN, NO_BOOSTER, at({0, 0})));
    EXPECT_EQ(the<Beehive>({0, 1}).life(), 1);
}

TEST_F(Hives, ReleaseABeeEveryPeriodWhichLandsAfterItsFlight) {
    playStill("hive\n =\n r", R"({"elementsConfig": [{"id": 122, "x": 0, "y": 0, "period": 3, "life": 4}]})");
    idleMove();
    // Must not count towards the period of 3; otherwise the bee would come a move too early.
    game().skipStep(); // a turn without a move
    settle();
    idleMove();
    beginIdleMove();
    runUntil("TaskGenerateBee");
    // The landing lies between 1550 and 1650 ms after the task begins, and the red piece stays on
    // the board until then.
    step(1550);
    EXPECT_EQ(board(3), kit::tidy("hive\n =\n r"));
    step(100);
    EXPECT_EQ(board(3), kit::tidy("hive\n =\n bee"));
    // The bee has the 4 lives of the hive's entry instead of its usual three, and the hive's count
    // is back at 3.
    EXPECT_EQ(the<Bee>({0, 2}).lives(), 4);
    EXPECT_EQ(the<Beehive>({0, 0}).period(), 3);
    EXPECT_EQ(findFlaw(field()), "");
}

TEST_F(Hives, TwoNeverShareATargetAndTheOneLeftOutTriesEveryMove) {
    playStill("hive r hive\n = comb =", R"({"elementsConfig": [{"id": 122, "x": 0, "y": 0, "period": 3},
                                                               {"id": 122, "x": 2, "y": 0, "period": 3}]})");
    // Both hives are due on the third move, but the red piece is the one target between them. The
    // second hive stays at 0 and so is ready on each later move.
    idleMove(3);
    EXPECT_EQ(count(BEE), 1);
    EXPECT_EQ(the<Beehive>({2, 0}).period(), 0);
    // Replaces the bee with a fresh red piece. The first hive has begun a new period by now, so
    // the bee that comes next is from the second.
    field().delFruit(at({1, 0}));
    field().addFruit(make<Fruit>(FRUIT_RED, COLOR_RED), {1, 0});
    idleMove();
    EXPECT_EQ(count(BEE), 1);
    EXPECT_EQ(the<Beehive>({2, 0}).period(), 3);
}

TEST_F(Hives, SendNoBeeOntoWhatMustStay) {
    for (const std::string beside : {"rFrog", "rBomb", "butterfly1", "amulet1", "rChest", "r+chain1", "r+<>^_r"}) {
        playStill("# comb\n hive " + beside + "\n =", R"({"bombsConfig": {}})");
        // One move is enough, because a hive without an entry is due on the first one.
        idleMove();
        EXPECT_EQ(count(BEE), 0) << beside;
    }
}

TEST_F(Hives, ARestartEndsARelease) {
    playStill("hive r\n =");
    beginIdleMove();
    runUntil("TaskGenerateBee");
    // Still in flight: a bee needs more than 1550 ms to land.
    step(1200);
    game().restartLevel();
    step(3000);
    EXPECT_EQ(count(BEE), 0);
}

TEST_F(Hives, FidgetWhileThePlayerThinks) {
    // The long period keeps the hive from releasing a bee during the idle move, which would change
    // its movement too.
    playStill("hive\n =", R"({"elementsConfig": [{"id": 122, "x": 0, "y": 0, "period": 9}]})");
    const auto& skin = dynamic_cast<BeehiveAnimation&>(*at({0, 0})->container()->at(0));
    step(ITEM_BEEHIVE_DELAY_MS - 100);
    EXPECT_EQ(skin.state(), "");
    step(200);
    EXPECT_EQ(skin.state(), "beehive_idle_1_2");
    idleMove();
    EXPECT_EQ(skin.state(), "beehive_idle_1_1");
}

using HiveSkin = kit::BoardArtTest;

TEST_F(HiveSkin, MovementsLeadIntoEachOther) {
    const auto skin = make<BeehiveAnimation>(1);
    skin->setLife(2);
    stage().add(skin);
    // Lists the movements in the order they appear over 400 frames, starting with the current one
    // and leaving out repeats of the same name.
    const auto movementsPlayed = [&] {
        std::vector<std::string> names{skin->state()};
        for (int frame = 0; frame < 400; ++frame, stepFrames(1))
            if (skin->state() != names.back())
                names.push_back(skin->state());
        return names;
    };
    using testing::ElementsAre;
    skin->playKnockState();
    EXPECT_THAT(movementsPlayed(),
                ElementsAre("beehive_idle_1_2", "beehive_knock_1", "beehive_idle_1_3", "beehive_idle_1_1"));
    skin->playRandomIdle();
    EXPECT_THAT(movementsPlayed(), ElementsAre("beehive_idle_1_2", "beehive_idle_1_1"));
    // The argument is the life that is left. With 1 the skin settles into the idle of the damaged
    // hive; with 0 it ends, reports once and takes itself off its parent.
    skin->playCrashState(1);
    EXPECT_THAT(movementsPlayed(), ElementsAre("beehive_crash_1", "beehive_idle_2_1"));

    int ends = 0;
    skin->playCrashState(0, OnComplete([&] { ++ends; }, nullptr));
    EXPECT_THAT(movementsPlayed(), ElementsAre("beehive_crash_2"));
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(skin->parent());
}

} // namespace
} // namespace game
