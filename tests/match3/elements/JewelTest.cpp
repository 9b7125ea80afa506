#include "kit/LevelTest.h"

#include "core/util/Printable.h"
#include "engine/time/Clock.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/jewels/Jewel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

using namespace game;

namespace {

constexpr const char* JEWEL_GOAL = R"({"victory": {"190": 5}})";

struct Jewels : kit::LevelTest {
    Ref<Jewel> jewel(Slot slot) const { return Ref<Fruit>(at(slot)).as<Jewel>(); }

    /// Runs until the treasures on these cells are rising.
    void crack(const std::vector<Slot>& slots) {
        for (const Slot slot : slots)
            game().taskManager()->addTask(make<TaskRemoveOne>(at(slot)), 10);
        game().skipStep();
        runUntil("TaskDelay");
    }
};

TEST_F(Jewels, TheCodeGivesLivesAndTreasure) {
    const struct {
        const char* word;
        int hits, counted;
    } CASES[] = {{"stone2", 2, 0}, {"treasure2", 2, 1}, {"stone1", 1, 0}, {"treasure1", 1, 1}};
    for (const auto& [word, hits, counted] : CASES) {
        SCOPED_TRACE(word);
        play(withSpareMove(word), JEWEL_GOAL);
        const Ref<Jewel> stone = jewel({0, 0});
        for (int done = 0; done < hits; ++done) {
            EXPECT_EQ(board(1), "jewel\n");
            EXPECT_EQ(collected(JEWEL), 0);
            hit({0, 0});
        }
        EXPECT_EQ(board(1), ".\n");
        stone->damage({});
        EXPECT_EQ(stone->lives(), 0);
        EXPECT_EQ(collected(JEWEL), counted);
        step(2000);
        EXPECT_EQ(field().animationLayer()->count(), 0);
    }
}

TEST_F(Jewels, OnlyPlainRemovalsBesideThemAndHitsOnThemTakeALife) {
    const struct {
        const char *what, *drawing;
        Slot target;
        int initiator, booster, lives;
    } CASES[] = {
        {"beside", "stone2 r\nb g", {1, 0}, NO_INITIATOR, NO_BOOSTER, 1},
        {"diagonal", "stone2 r\nb g", {1, 1}, NO_INITIATOR, NO_BOOSTER, 2},
        {"explosion beside", "stone2 r\nb g", {1, 0}, RANK_T + 1, NO_BOOSTER, 2},
        {"booster beside", "stone2 r\nb g", {1, 0}, NO_INITIATOR, BOOSTER_FIREBALL, 2},
        {"explosion on it", "stone2 r\nb g", {0, 0}, RANK_T + 1, NO_BOOSTER, 1},
        {"behind a door", "stone2+>r r\nb g", {1, 0}, NO_INITIATOR, NO_BOOSTER, 2},
        {"under fog", "stone2+fog r\nb g", {0, 0}, RANK_T + 1, NO_BOOSTER, 2},
    };
    for (const auto& each : CASES) {
        play(withSpareMove(each.drawing));
        const Ref<Jewel> stone = jewel({0, 0});
        hit(each.target, each.initiator, each.booster);
        EXPECT_EQ(stone->lives(), each.lives) << each.what;
    }
}

TEST_F(Jewels, TheInnerCornerOfAnLLosesTwoLives) {
    play(withSpareMove("r g r         r\n"
                       "b r treasure2 w\n"
                       "b r y         g"),
         JEWEL_GOAL);
    swap({0, 0}, {1, 0});
    EXPECT_EQ(collected(JEWEL), 1);
}

TEST_F(Jewels, TreasuresOfOneTurnShareAPauseThatTheFirstFlightEnds) {
    play(withSpareMove("treasure1 treasure1"), JEWEL_GOAL);
    for (int round = 0; round < 2; ++round) {
        const int64_t began = nowMs();
        crack({{0, 0}, {1, 0}});
        settle();
        const std::vector<std::string> tasks = takeTasks();
        EXPECT_EQ(std::count(tasks.begin(), tasks.end(), "TaskDelay@10"), 1);
        EXPECT_LT(nowMs() - began, 1000);
        EXPECT_EQ(collected(JEWEL), 2);

        // Neither a pause nor a flight of an abandoned game reaches the next.
        game().restartLevel();
        settle();
        crack({{0, 0}});
        game().restartLevel();
        step(2000);
        EXPECT_EQ(collected(JEWEL), 0);
        takeTasks();
    }
}

TEST_F(Jewels, ThePauseEndsAlsoBehindADialog) {
    play(withSpareMove("treasure1"), JEWEL_GOAL);
    crack({{0, 0}});
    game().stop();
    step(1000);
    game().resume();
    stepFrames(3);
    EXPECT_EQ(currentTask(), "TaskWait");
}

TEST_F(Jewels, HurtABossAndScoreOnADominoLevel) {
    for (const char* weapon : {"190", "1"}) {
        play(withSpareMove("treasure1"),
             concat(R"({"gameType": "boss", "bossHitPoints": 70, "victory": {")", weapon, R"(": 1}})"));
        hit({0, 0});
        step(2000);
        EXPECT_EQ(game().bonusSuperScore(), 3);
        EXPECT_EQ(field().animationLayer()->count(), 0);
    }

    play(withSpareMove("treasure1 stone1"), R"({"gameType": "domino", "victoryScore": 9000, "victory": {"190": 2}})");
    hit({0, 0});
    hit({1, 0});
    step(2000);
    EXPECT_EQ(screen().score(), 500);
}

} // namespace
