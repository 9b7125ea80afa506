// The supers that act when they are removed: beige, red, violet and yellow.
#include "SuperTest.h"
#include "match3/play/VictoryCondition.h"
#include "match3/specials/supers/yellow/SuperYellowTornadoAnimation.h"
#include "match3/specials/supers/yellow/TaskSuperFruitYellow.h"

#include <set>

namespace game {
namespace {

using BeigeSuper = SuperTest;
using RedSuper = SuperTest;
using VioletSuper = SuperTest;
using YellowSuper = SuperTest;

TEST_F(BeigeSuper, CreditsAShareOfAllNeedsAfterTheTurnHasGoneOn) {
    playAmong("rgb", {{MIDDLE, "wS"}, {{0, 0}, "wS"}}, R"({"victory": {"1": 20, "4": 17}})");
    hit(MIDDLE);
    EXPECT_EQ(game().bonusSuperScore(), 0);
    step(700);
    EXPECT_EQ(game().bonusSuperScore(), 11);
    hit({0, 0});
    step(700);
    EXPECT_EQ(game().bonusSuperScore(), 22);
    EXPECT_EQ(gone.size(), 2u);
}

TEST_F(BeigeSuper, HurtsABossOnceThroughAllWeapons) {
    playAmong("rgb", {{MIDDLE, "wS"}}, R"({"gameType": "boss", "bossHitPoints": 50, "victory": {"1": 1, "4": 1}})");
    hit(MIDDLE);
    step(1000);
    for (const int item : {1, 2})
        EXPECT_TRUE(screen().getBossItemContainer(item)->find("superBiege"));
    EXPECT_EQ(game().bonusSuperScore(), 0);
    step(2000);
    EXPECT_EQ(game().bonusSuperScore(), 15);
    EXPECT_FALSE(screen().getBossItemContainer(2)->find("superBiege"));
}

TEST_F(BeigeSuper, CountsAlsoWhenItIsTheLastToGoOffAfterTheWin) {
    playAmong("rgb", {{{0, 0}, "wS"}}, R"({"victory": {"4": 10}, "moveLimit": 1, "elementsChances": {}})");
    game().victoryCondition()->change(FRUIT_GREEN, 10);
    game().skipStep();
    settle();
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_EQ(game().bonusSuperScore(), 3);
    EXPECT_EQ(saves().endings[0].score, game().levelScore());
}

TEST_F(BeigeSuper, LeavesNothingToARestartedLevel) {
    playAmong("rgb", {{MIDDLE, "wS"}}, R"({"gameType": "boss", "bossHitPoints": 50, "victory": {"1": 1}})");
    hit(MIDDLE);
    runUntil("TaskWait");
    step(1000);
    stopWatching();
    game().restartLevel();
    step(3000);
    EXPECT_EQ(game().bonusSuperScore(), 0);
    EXPECT_FALSE(screen().getBossItemContainer(1)->find("superBiege"));
}

TEST_F(RedSuper, TurnsSixPiecesIntoTheGoalColourThatWasCollectedLeast) {
    const struct {
        const char* level;
        Slot collectedFirst;
        int color;
    } cases[] = {
        {R"({"victory": {"4": 20}})", {}, COLOR_GREEN},
        {R"({"victory": {"4": 20, "5": 20}})", {}, COLOR_GREEN},
        {R"({"victory": {"4": 20, "5": 20}})", {0, 0}, COLOR_BLUE},
        {R"({"victory": {"43": 2}})", {}, COLOR_YELLOW},
        {R"({"victory": {"112": 2}, "elementsChances": {"6": 1}})", {}, COLOR_VIOLET},
        {R"({"gameType": "domino", "victory": {}, "domino": {"combinations": [{"id": 3, "amount": 9}]}})",
         {},
         COLOR_YELLOW},
        {R"({"gameType": "domino", "victory": {}, "domino": {"combinations": [{"id": 0, "amount": 9}]}})",
         {},
         COLOR_RED},
    };
    for (const auto& [level, collectedFirst, color] : cases) {
        SCOPED_TRACE(level);
        playAmong("gbw", {{MIDDLE, "rS"}}, level);
        if (collectedFirst)
            hit(collectedFirst);
        const std::size_t before = field().getFruitsByType(color).size();
        const int counted = collected(color);
        hit(MIDDLE);
        EXPECT_EQ(field().getFruitsByType(color).size(), before + 6);
        EXPECT_EQ(collected(color), counted);
    }
}

TEST_F(RedSuper, ChangesOnlyUncoveredPlainAndTimePiecesThatNoGoalCounts) {
    playAmong("gbw",
              {{MIDDLE, "rS"},
               {{0, 0}, "y2"},
               {{2, 0}, "yTime"},
               {{4, 0}, "y-"},
               {{6, 0}, "y+fog"},
               {{8, 0}, "y+maple1"},
               {{0, 2}, "y+chain3"},
               {{8, 2}, "y+<>^_r"}},
              R"({"victory": {"4": 99, "5": 99, "2": 99}})");
    hit(MIDDLE);
    EXPECT_EQ(std::set(gone.begin(), gone.end()), (std::set<Slot>{MIDDLE, {0, 0}, {2, 0}}));
    EXPECT_EQ(at({0, 0})->scoreBonus(), 0);
    EXPECT_EQ(at({2, 0})->fruitType(), FRUIT_GREEN);

    playAmong("gbw", {{MIDDLE, "rS"}}, R"({"victory": {"4": 99, "5": 99, "2": 99}})");
    const auto began = nowMs();
    hit(MIDDLE);
    EXPECT_EQ(gone, Slots{MIDDLE});
    EXPECT_LT(nowMs() - began, 100);
}

TEST_F(RedSuper, TheRestOfItsMatchStaysWholeUntilItIsRemoved) {
    playAmong("gbw", {{{3, 4}, "r"}, {{4, 3}, "rS"}, {{5, 4}, "r"}});
    Finger::drag({4, 3}, MIDDLE);
    ASSERT_TRUE(stepUntil([this] { return currentTask() == "TaskSuperFruitRed"; }, 2000));
    const Fruit* waiting = at({5, 4});
    const int counted = collected(COLOR_RED);
    step(100);
    EXPECT_TRUE(waiting->slot() && waiting->visible());
    settle();
    EXPECT_FALSE(waiting->slot());
    EXPECT_EQ(collected(COLOR_RED), counted + 1);
}

TEST_F(VioletSuper, UpgradesAndRemovesTheUncoveredPiecesOfAGoalColour) {
    playAmong("rgb", {{MIDDLE, "vS"}, {{0, 0}, "+fog"}, {{6, 0}, "+chain3"}}, R"({"victory": {"1": 999}})");
    const int reds = static_cast<int>(field().getFruitsByType(FRUIT_RED).size());
    const auto began = nowMs();
    hit(MIDDLE);
    EXPECT_EQ(field().getFruitsByType(FRUIT_RED).size(), 2u);
    EXPECT_EQ(collected(FRUIT_RED), 2 * (reds - 2));
    EXPECT_EQ(std::ssize(field().getAllFruits()), FIELD_MAX_CELLS - 1 - (reds - 2));
    EXPECT_LT(nowMs() - began, 3000) << "the guard is ended early";
}

TEST_F(VioletSuper, PrefersAColourWithoutGoalAndElseStrikesWithoutComets) {
    playAmong("rgb", {{MIDDLE, "vS"}}, R"({"victory": {"41": 9, "44": 9}})");
    hit(MIDDLE);
    EXPECT_TRUE(field().getFruitsByColor(COLOR_BLUE).empty());

    playAmong("rgb", {{MIDDLE, "vS"}}, R"({"victory": {"41": 9, "44": 9, "45": 9}})");
    startHit(MIDDLE);
    step(400);
    EXPECT_GT(gone.size(), 1u);
}

TEST_F(VioletSuper, SparesTheColoursOfDominoGoals) {
    playAmong("rgb", {{MIDDLE, "vS"}}, R"({"gameType": "domino", "victory": {}, "victoryScore": 9000,
        "domino": {"combinations": [{"id": 1, "amount": 9}, {"id": 5, "amount": 9}]}})");
    hit(MIDDLE);
    EXPECT_TRUE(field().getFruitsByColor(COLOR_GREEN).empty());
}

TEST_F(VioletSuper, ThoseOfOneWaveActOnceWithAColourEach) {
    playAmong("rgb", {{{0, 4}, "y-"}, {{3, 4}, "vS"}, {{6, 4}, "vS"}}, R"({"victory": {"1": 999, "4": 999}})");
    hit({0, 4});
    EXPECT_EQ(countTasks({"TaskSuperFruitPurple"}), std::vector{1});
    EXPECT_EQ(field().getAllFruits(), field().getFruitsByColor(COLOR_BLUE));
}

TEST_F(VioletSuper, OneWhoseChainTookTheHitLendsItsColourToTheNext) {
    playAmong("rgb", {{MIDDLE, "vS"}, {{0, 0}, "vS+chain2"}}, R"({"victory": {"1": 999, "4": 999}})");
    hit({0, 0});
    hit(MIDDLE);
    EXPECT_TRUE(field().getFruitsByColor(COLOR_RED).empty());
    EXPECT_TRUE(field().getFruitsByColor(COLOR_GREEN).empty());
    EXPECT_TRUE(at({0, 0})->getRemoveTasks().empty());
}

TEST_F(YellowSuper, ClearsRowsThenColumnsOutward) {
    playAmong("rgb", {{MIDDLE, "yS"}});
    hit(MIDDLE);
    EXPECT_EQ(goneMap(), "...xxx... ...xxx... ...xxx... xxxxxxxxx xxxxxxxxx xxxxxxxxx ...xxx... ...xxx... ...xxx... ");
    EXPECT_EQ(Slots(gone.begin(), gone.begin() + 6), (Slots{MIDDLE, {4, 3}, {4, 5}, {5, 3}, {3, 3}, {5, 4}}));
    EXPECT_EQ(Slots(gone.begin() + 27, gone.begin() + 30), (Slots{{3, 6}, {3, 2}, {4, 6}}));
    EXPECT_EQ(countTasks({"TaskDelay@12", "TaskDelay@13", "TaskRemoveOne@17"}), (std::vector{1, 8, 45}));
}

TEST_F(YellowSuper, StopsAtEdgesJewelsAndDoors) {
    const struct {
        const char* what;
        Slot super;
        Words words;
        const char* gone;
    } cases[] = {
        {"corner",
         {0, 0},
         {},
         "xxxxxxxxx xxxxxxxxx xx....... xx....... xx....... xx....... xx....... xx....... xx....... "},
        {"jewels",
         MIDDLE,
         {{{6, 4}, "stone1"}, {{3, 1}, "stone1"}},
         "....xx... ...xxx... ...xxx... xxxxxxxxx xxxxxxx.. xxxxxxxxx ...xxx... ...xxx... ...xxx... "},
        {"door above",
         MIDDLE,
         {{{4, 3}, "+_r"}},
         "...x.x... ...x.x... ...x.x... ......... xxxxxxxxx xxxxxxxxx ...xxx... ...xxx... ...xxx... "},
        {"a row piece on its row is disarmed",
         {0, 4},
         {{{5, 4}, "v-"}, {{7, 3}, "v|"}},
         "xx.....x. xx.....x. xx.....x. xxxxxxxxx xxxxxxxxx xxxxxxxxx xx.....x. xx.....x. xx.....x. "},
    };
    for (auto [what, super, words, expected] : cases) {
        words[super] = "yS";
        playAmong("rgb", words);
        hit(super);
        // Whether a jewel gives way is its own affair.
        for (const auto& [slot, word] : words)
            if (word == "stone1" && !isGone(slot))
                gone.push_back(slot);
        EXPECT_EQ(goneMap(), expected) << what;
        EXPECT_EQ(countTasks({"TaskExplosionLineH"}), std::vector{0}) << what;
    }
}

TEST_F(YellowSuper, MergesThoseOnItsLinesAndOnTheirs) {
    playAmong("rgb", {{{1, 1}, "yS"}, {{3, 1}, "yS"}, {{4, 7}, "yS"}, {{8, 0}, "yS+chain3"}});
    const Ref<TaskSuperFruitYellow> task = TaskSuperFruitYellow::of(*at({1, 1}));
    hit({1, 1});
    EXPECT_EQ(task->vertical, (std::vector{-1, 0, 1, 3, 2, 4}));
    EXPECT_EQ(task->horizontal, (std::vector{-1, 0, 1, 7, 6, 5}));
    EXPECT_EQ(countTasks({"TaskSuperFruitYellow", "TaskRemoveOne@13"}), (std::vector{1, 2}));
    EXPECT_TRUE(TaskSuperFruitYellow::of(*at({8, 0})));
}

TEST_F(YellowSuper, OneThatTheLinesOfAnotherHitShowsItsTornadoAtOnce) {
    playAmong("rgb", {{MIDDLE, "yS"}});
    at(MIDDLE)->damage({.initiatorType = FRUIT_YELLOW_S});
    const Sprite& layer = *field().animationLayer();
    ASSERT_EQ(layer.count(), 1);
    EXPECT_TRUE(dynamic_cast<const SuperYellowTornadoAnimation*>(layer.at(0)));
}

TEST_F(YellowSuper, AMatchedOneLeavesNoGapWhereItMergedOneBehindADoor) {
    playAmong("rgb", {{{0, 0}, "y"}, {{0, 1}, "yS"}, {{1, 2}, "y"}, {{7, 0}, "yS+<r"}},
              R"({"elementsChances": {"2": 1, "6": 1, "1": 1, "4": 1, "5": 1}})");
    const Fruit* merged = at({7, 0});
    swap({1, 2}, {0, 2});
    EXPECT_FALSE(merged->slot());
    EXPECT_EQ(field().getAllFruits().size(), ALL_SLOTS.size());
    EXPECT_EQ(countTasks({"TaskSuperFruitYellow"}), std::vector{1});
}

} // namespace
} // namespace game
