/*
 * Tests spirits and butterflies, which fly off to their goals once freed. Some checks concern the
 * bookkeeping: goal counts, the generator's tally and damage to a boss. Others step through the
 * flight itself and cut it short with a restart. The tests with art load the board's packs first,
 * because the movements then decide where a creature flies and when it lands.
 */
#include "core/util/Printable.h"
#include "engine/display/Stage.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "kit/Packs.h"
#include "match3/elements/spirits/SpiritFruit.h"
#include "match3/elements/spirits/SpiritSplashAnimation.h"

#include <algorithm>

using namespace game;
using Creatures = kit::LevelTest;

TEST_F(Creatures, AMatchedSpiritStaysWhileThePiecesGo) {
    play(withSpareMove("rSpirit r g\n# # r"), R"({"elementsChances": {}})");
    // The red piece moves up and completes a row with the red spirit. The two pieces go, while the
    // spirit pays with a life and has 2 left.
    swap({2, 1}, {2, 0});
    EXPECT_EQ(board(2), kit::tidy("rSpirit . .\n# # g"));
    EXPECT_EQ(static_cast<SpiritFruit*>(at({0, 0}))->life(), 2);
}

TEST_F(Creatures, SpiritsShareOneWaitUntilOneOfThemHasLanded) {
    play(withSpareMove("rSpirit gSpirit bSpirit"), R"({"victory": {"90": 9}})");
    // Frees the spirit in that column and counts the waits that this has added to the turn.
    const auto waitsOfKilling = [this](int x) {
        hit({x, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
        const auto tasks = takeTasks();
        return std::count(tasks.begin(), tasks.end(), "TaskDelay@10");
    };
    EXPECT_EQ(waitsOfKilling(0), 1);
    EXPECT_EQ(collected(SPIRIT), 1) << "it counts as it takes off";
    EXPECT_EQ(waitsOfKilling(1), 0);
    // By now the flight is over, so the third spirit finds no wait to share and must bring its
    // own.
    step(2000);
    EXPECT_EQ(waitsOfKilling(2), 1);
}

TEST_F(Creatures, ASpiritHitsTheIceUnderItAndAButterflyDoesNot) {
    play(withSpareMove("rSpirit+ice2 butterfly1+ice2"));
    hit({0, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    hit({1, 0});
    EXPECT_EQ(board(1), kit::tidy(".+ice1 .+ice2"));
}

TEST_F(Creatures, CollectedOnesStayCountedAsMade) {
    play(withSpareMove("rSpirit butterfly1"));
    hit({0, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    hit({1, 0});
    // Lets both flights finish, because the tally must stay right after the creatures themselves
    // are gone.
    step(3000);
    for (const Counted kind : {Counted::Spirit, Counted::Butterfly}) {
        EXPECT_EQ(field().generator().count(kind).made, 1);
        EXPECT_EQ(field().generator().count(kind).onBoard, 0);
    }
}

TEST_F(Creatures, EachTakesThreePercentOfABossAndCanBeatIt) {
    play(withSpareMove("rSpirit butterfly1"), R"({"gameType": "boss", "bossHitPoints": 250, "victory": {"170": 1}})");
    hit({0, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    // Three percent of 250 is 7.5, which counts as 7.
    EXPECT_EQ(game().bonusSuperScore(), 7);
    // Leaves exactly those 7 to the butterfly: 243 + 7 = 250 beats the boss.
    game().setBonusSuperScore(243);
    hit({1, 0});
    EXPECT_EQ(saves().endings.size(), 1u);
}

TEST_F(Creatures, ARestartEndsTheirFlights) {
    // Restarts right at the take-off and at two later moments of the flight.
    for (const double ms : {0, 300, 700}) {
        play(withSpareMove("rSpirit butterfly1"),
             R"({"gameType": "domino", "victoryScore": 900, "victory": {"90": 5}})");
        // Damages the pieces directly, because hit would settle the turn before the restart could
        // cut in.
        at({0, 0})->damage({.boosterId = BOOSTER_FIREBALL});
        at({1, 0})->damage({});
        step(ms);
        game().restartLevel();
        // Enough time for a leftover flight to land, which would show as a collected spirit or a
        // score in the new game.
        step(3000);
        EXPECT_EQ(collected(SPIRIT), 0);
        EXPECT_EQ(screen().score(), 0);
    }
}

namespace {

struct CreaturesWithArt : kit::LevelTest {
    CreaturesWithArt() : LevelTest(kit::withPacks()) { kit::loadBoardPacks(); }
};

} // namespace

TEST_F(CreaturesWithArt, TheirMovementsLeadThemAllTheWayToTheirGoals) {
    play(withSpareMove("rSpirit butterfly1 cloud1 vCloud"), R"({"victory": {"90": 5, "170": 5}})");
    for (Fruit* creature : {at({0, 0}), at({1, 0})}) {
        hit(creature->slot(), NO_INITIATOR, BOOSTER_FIREBALL);
        Point last;
        ASSERT_TRUE(stepUntil(
            [&] {
                // The place is noted as long as the creature exists, so the last one noted is
                // where its flight ended.
                if (!creature->disposed())
                    last = creature->toGlobal({HALF_CELL, HALF_CELL});
                return creature->disposed();
            },
            3000));
        // The centre of the creature must end within 40 units of its goal's picture.
        EXPECT_LT((last - screen().getCoordOfCondition(creature->rank(), 0, Shape::None)).length(), 40);
    }
    hit({2, 0});
    hit({3, 0});
    step(1000);
    EXPECT_EQ(field().animationLayer()->count(), 0);
    EXPECT_EQ(complaints("Animation"), 0);
}

// The spirit before it is still flying, and the wait that they would share is over.
TEST_F(CreaturesWithArt, ASpiritFreedByTheLastMoveOrAsABombGoesOffStillWinsTheLevel) {
    // The level is lost in two ways on the same move: by running out of moves, or by the yellow
    // bomb, whose counter starts at 1.
    for (const char* limit :
         {R"("moveLimit": 1, "bombsConfig": {})", R"("moveLimit": 9, "bombsConfig": {"quantity": 1})"}) {
        play(withSpareMove("rSpirit r g # yBomb # # # bSpirit\n# # r"),
             concat(R"({"elementsChances": {}, "victory": {"90": 2}, )", limit, "}"));
        // The two hits leave the red spirit its last life. The blue one is then sent off, and the
        // swap matches the red spirit while the blue one is in the air, which makes the two that
        // the goal wants.
        hit({0, 0});
        hit({0, 0});
        hit({8, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
        swap({2, 1}, {2, 0});
        EXPECT_EQ(dialogs().open(), StandInDialogs::Open::None) << limit;
        EXPECT_FALSE(game().isGameLose());
        EXPECT_EQ(saves().endings.size(), 1u);
        // Otherwise the ending of the first round would be counted in the second.
        saves().endings.clear();
    }
}

TEST_F(CreaturesWithArt, TheSplashOfTheSpiritGoalStaysForTheNextSpirit) {
    const auto splash = make<SpiritSplashAnimation>();
    stage().add(splash);
    step(1000);
    splash->play();
    // Longer than the splash plays; it must neither leave the stage nor lose its picture when it
    // is done.
    step(1000);
    EXPECT_TRUE(splash->onStage());
    EXPECT_GT(splash->width(), 0);
    EXPECT_EQ(complaints("Animation"), 0);
}
