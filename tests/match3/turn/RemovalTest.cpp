#include "kit/LevelTest.h"

#include "engine/time/Run.h"
#include "match3/cascade/removal/TaskDeleteFruit.h"
#include "match3/play/TaskManager.h"
#include "standin/Finger.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

class Removals : public kit::LevelTest {
protected:
    /// The board as a swap leaves it when the fall is about to begin.
    std::string afterSwap(std::string_view drawing, Slot from, Slot to, int rows, std::string_view extra = "{}") {
        play(withSpareMove(drawing), extra);
        Finger::drag(from, to);
        runUntil("TaskFall");
        return board(rows);
    }

    /// The slots in the order in which a hit on the given one empties them.
    std::vector<Slot> emptiedBy(Slot target) {
        std::vector<Slot> order;
        game().taskManager()->addUrgentTask(make<TaskRemoveOne>(field().getCellAt(target)), 10);
        game().skipStep();
        stepUntil(
            [&] {
                for (const Cell* cell : field().getAllCells())
                    if (!cell->isWhiteCell() && !cell->fruit() && !std::count(order.begin(), order.end(), cell->slot()))
                        order.push_back(cell->slot());
                return currentTask() == "TaskWait";
            },
            TURN_LIMIT_MS);
        return order;
    }
};

TEST_F(Removals, LongMatchesLeaveTheirSpecialPieceOnTheMovedCell) {
    const struct {
        const char* drawing;
        Slot from, to;
        const char* expected;
    } cases[] = {
        {"b b g b\ny w b y", {2, 1}, {2, 0}, ". . b| .\ny w g y"},
        {"b y\ng b\nb w\nb y", {1, 1}, {0, 1}, ". y\nb- g\n. w\n. y"},
        {"b b g b b\ny w b y w", {2, 1}, {2, 0}, ". . bS . .\ny w g y w"},
        {"b g b b\ny b w y\nw b y g", {0, 0}, {1, 0}, "g bL . .\ny . w y\nw . y g"},
        {"y b w\nb g b\nw b y\ny b g", {1, 0}, {1, 1}, "y g w\n. bT .\nw . y\ny . g"},
    };
    for (const auto& [drawing, from, to, expected] : cases)
        EXPECT_EQ(afterSwap(drawing, from, to, 1 + std::count(expected, expected + strlen(expected), '\n')),
                  kit::tidy(expected));
}

TEST_F(Removals, ASpecialPieceTakesTheFirstFreeCellWhenAChainHoldsItsOwn) {
    start(withSpareMove("b b+chain2 b b"));
    runUntil("TaskAddFruit");
    runUntil("TaskFall");
    EXPECT_EQ(board(1), kit::tidy("b| b+chain1 . ."));
}

TEST_F(Removals, AMatchRaisesGoalPiecesNextToItAndHitsTheirCovers) {
    EXPECT_EQ(afterSwap("b g b\nr b r+chain3\nw r y+fog", {1, 1}, {1, 0}, 3),
              kit::tidy(". . .\nr2 g r+chain2\nw r y+fog"));
}

TEST_F(Removals, ALinePieceExplodesBeforeTheRestOfItsMatchFromTheFarEnd) {
    play("b- y g\ng b w\nb w y");
    Finger::drag({1, 1}, {0, 1});
    runUntil("TaskFall");
    EXPECT_THAT(takeTasks(),
                ElementsAre("TaskSwap@10", "TaskFindAllCombinations@10", "TaskRemove3@11", "TaskRemoveOne@12",
                            "TaskDelay@13", "TaskExplosionLineH@13", "TaskRemoveOne@13", "TaskRemoveOne@13",
                            "TaskRemoveOne@13", "TaskRemoveOne@12", "TaskRemoveOne@12"));

    play(withSpareMove("y g b- w # r"));
    EXPECT_THAT(emptiedBy({2, 0}), ElementsAre(Slot(2, 0), Slot(5, 0), Slot(0, 0), Slot(3, 0), Slot(1, 0)));
}

TEST_F(Removals, ACrossStrikesRingByRingAndLeapsOverHoles) {
    play(withSpareMove("# y\ng bL # r\n# w\n# g"));
    EXPECT_THAT(emptiedBy({1, 1}), ElementsAre(Slot(1, 1), Slot(1, 0), Slot(1, 2), Slot(0, 1), Slot(3, 1), Slot(1, 3)));
}

TEST_F(Removals, BlastsEndAtDoorsAndAfterJewels) {
    const struct {
        const char* drawing;
        Slot target;
        std::vector<Slot> spared;
    } cases[] = {
        {"y g+<r b- w stone2 r", {2, 0}, {{0, 0}, {5, 0}}},
        {"y g+<r bL w stone2 r", {2, 0}, {{0, 0}, {5, 0}}},
        {"bT g+<r r\ny w+<r g\nr g y", {0, 0}, {{1, 0}, {1, 1}, {2, 0}, {0, 2}}},
    };
    for (const auto& [drawing, target, spared] : cases) {
        play(withSpareMove(drawing));
        EXPECT_GT(emptiedBy(target).size(), 1u) << drawing;
        for (const Slot slot : spared)
            EXPECT_TRUE(at(slot)) << drawing << " at " << slot.toString();
    }
}

TEST_F(Removals, AChainLetsAHitThroughOnlyAsItBreaks) {
    play(withSpareMove("r+chain1 r+chain2 g r+fog r+maple2"));
    for (const int x : {0, 1, 3, 4})
        hit({x, 0}, RANK_4H + COLOR_BLUE);
    EXPECT_EQ(board(1), kit::tidy(". r+chain1 g r r+maple1"));
    EXPECT_EQ(collected(FRUIT_RED), 1);
}

TEST_F(Removals, DeletingCountsNothingAndSetsNothingOff) {
    play(withSpareMove("r- g r"));
    run(make<TaskDeleteFruit>(at({0, 0})));
    EXPECT_EQ(board(1), kit::tidy(". g r"));
    EXPECT_EQ(collected(FRUIT_RED), 0);
}

TEST_F(Removals, TheMatchesOfOneTurnClimbFourSounds) {
    start(withSpareMove("r r r\ng g g\nb b b\ny y y\nw w w"));
    std::vector<std::string> sounds;
    stepUntil(
        [&] {
            if (!game().currentPlaySoundLine.empty() &&
                (sounds.empty() || sounds.back() != game().currentPlaySoundLine))
                sounds.push_back(game().currentPlaySoundLine);
            return sounds.size() == 5;
        },
        TURN_LIMIT_MS);
    EXPECT_THAT(sounds, ElementsAre("upline1", "upline2", "upline3", "upline4", "upline1"));
}

} // namespace
} // namespace game
