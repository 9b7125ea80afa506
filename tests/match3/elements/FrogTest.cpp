#include "match3/elements/frogs/Frog.h"

#include "core/util/Printable.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/IdleMoveTest.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "standin/BoardInspection.h"
#include "ui/dialogs/DialogContainer.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Frogs = kit::IdleMoveTest;
using Open = StandInDialogs::Open;

TEST_F(Frogs, JumpOnlyWhereTheyCouldBeSwapped) {
    const struct {
        const char* before;
        const char* after; ///< none: nothing moves
    } CASES[] = {
        {"r\n b\n gFrog", "r\n gFrog\n b"},
        {"r\n #\n gFrog", "gFrog\n #\n r"},
        {"r\n gFrog\n bFrog", "gFrog\n bFrog\n r"},
        {"r\n b+chain1\n gFrog"},
        {"r\n b+maple1\n gFrog"},
        {"r\n comb\n gFrog"},
        {"r\n b\n gFrog+chain1"},
        {"r\n b\n gFrog+^r"},
        {"comb\n bFrog\n gFrog"},
    };
    for (const auto& [before, after] : CASES) {
        SCOPED_TRACE(before);
        playStill(before);
        idleMove();
        EXPECT_EQ(board(3), kit::tidy(after ? after : before));
        EXPECT_EQ(findFlaw(field()), "");
        EXPECT_EQ(dialogs().open(), Open::None);
    }
}

TEST_F(Frogs, RestInATurnWithoutAMove) {
    playStill("gFrog r\n b yFrog");
    game().skipStep();
    settle();
    EXPECT_EQ(board(2), kit::tidy("gFrog r\n b yFrog"));
    EXPECT_EQ(dialogs().open(), Open::None);
}

TEST_F(Frogs, AJumpIntoAMatchCollectsTheFrog) {
    playStill("b y b\n g r g\n y gFrog w", R"({"victory": {"80": 5}})");
    idleMove();
    EXPECT_EQ(takeTasks().at(0), "TaskFindAllCombinations@10");
    EXPECT_EQ(collected(RANK_FROG), 1);
}

TEST_F(Frogs, TheEscapeTakesLongerFromTheFarColumns) {
    const std::pair<const char*, double> CASES[] = {{"# # # # gFrog", 1700}, {"#\n # # # # # gFrog", 2200}};
    for (const auto& [drawing, hoppingMs] : CASES) {
        playStill(drawing);
        const auto began = nowMs();
        idleMove();
        EXPECT_NEAR(nowMs() - began, hoppingMs + MISSING_ART_MS, 40);
        EXPECT_EQ(dialogs().open(), Open::ContinueOffer);
        EXPECT_TRUE(game().isGameLose());
        EXPECT_EQ(left(), 0);
    }
}

TEST_F(Frogs, GoingOnTakesAllEscapedFrogsAwayAndRefillsTheBoard) {
    playStill("gFrog # r # # rFrog\n b # yFrog # # y");
    idleMove();
    dialogs().accept();
    settle();
    EXPECT_THAT(field().getFrogs(), testing::ElementsAre(at({2, 0})));
    EXPECT_TRUE(at({0, 0}) && at({5, 0}));
    EXPECT_EQ(findFlaw(field()), "");
    EXPECT_EQ(left(), 5);
    step(3000);
    EXPECT_EQ(dialogs().open(), Open::None) << "the slower frog makes no second offer";
}

TEST_F(Frogs, GoingOnBringsOthersWhereAGoalNeedsThem) {
    constexpr const char* LONGER_COLUMN = "gFrog\n b r\n # w\n # y\n # b\n # r\n # v\n # w";
    const struct {
        const char* drawing;
        int need;
        std::vector<Slot> frogs;
        int caught = 0;
    } CASES[] = {
        {"gFrog rFrog y\n b w r", 2, {{0, 1}, {1, 1}}},
        {"gFrog rFrog y\n b w r", 1, {{1, 1}}},   // the second to go is missed
        {"gFrog r\n b y\n w gFrog", 1, {{1, 1}}}, // the other is enough
        {"gFrog rFrog\n b w", 0, {}},
        {"gFrog\n b", 1, {}, 1},
        {"gFrog\n b\n w+chain1\n yFrog+chain1\n r-\n vTime\n comb", 2, {{0, 1}, {0, 3}}}, // takes plain, free pieces
        {"gFrog\n b\n w+<>^_r", 1, {{0, 1}}},
        {"gFrog r\n comb b", 1, {{1, 1}}},
        {"# r\n # w\n gFrog y\n b b\n r v", 1, {{1, 4}}}, // holes at the top are no way to climb
        {LONGER_COLUMN, 1, {{1, 7}}},                     // not where it would be gone again in no time
    };
    for (const auto& [drawing, need, frogs, caught] : CASES) {
        playStill(drawing, concat(R"({"victory": {"1": 99, "80": )", need, "}}"));
        game().victoryCondition()->change(RANK_FROG, caught);
        idleMove();
        dialogs().accept();
        settle();
        std::vector<Slot> found;
        for (const Fruit* frog : field().getFrogs())
            found.push_back(frog->slot());
        EXPECT_THAT(found, testing::UnorderedElementsAreArray(frogs)) << drawing << ", " << need;
        EXPECT_EQ(findFlaw(field()), "");
    }
    idleMove();
    EXPECT_TRUE(at({1, 6})->isFrog()) << "it jumps with the next move";
}

TEST_F(Frogs, TheOneThatFollowsWaitsUntilTheOfferNoLongerHidesIt) {
    playStill("gFrog r\n b y", R"({"victory": {"80": 1}})");
    idleMove();
    dialogs().accept();
    step(1000 * (DialogContainer::SLIDE_TIME + DialogContainer::FADE_TIME));
    EXPECT_TRUE(field().getFrogs().empty());
    settle();
    EXPECT_EQ(field().getFrogs().size(), 1u);
}

TEST_F(Frogs, OnlyAnEscapeWaitsForWhatIsOnItsWayToAGoal) {
    for (const bool escapes : {false, true}) {
        playStill(escapes ? "gFrog" : "r\n gFrog");
        const Ref<OnItsWay> leaf = OnItsWay::note();
        beginIdleMove();
        step(4000);
        EXPECT_EQ(currentTask(), escapes ? "TaskFrogJump" : "TaskWait");
    }
}

TEST_F(Frogs, ADialogDuringTheEscapeDoesNotHandTheBoardBack) {
    playStill("gFrog");
    beginIdleMove();
    step(300);
    game().stop();
    game().resume();
    step(1000);
    EXPECT_EQ(currentTask(), "TaskFrogJump");
    settle();
    EXPECT_EQ(dialogs().open(), Open::ContinueOffer);
    EXPECT_FALSE(game().taskManager()->isPlay());
}

TEST_F(Frogs, AWinOrARestartDuringTheEscapeCallsOffTheLoss) {
    playStill("gFrog");
    beginIdleMove();
    step(1000);
    game().restartLevel();
    step(5000);
    EXPECT_EQ(dialogs().open(), Open::None);

    playStill("gFrog", R"({"victory": {"1": 1}, "moveLimit": 2})");
    beginIdleMove();
    step(1000);
    game().victoryCondition()->change(FRUIT_RED);
    settle();
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_EQ(saves().endings[0].result, LevelSaves::Result::Win);
}

TEST_F(Frogs, SpawnsMakeUpTheLevelsMinimumAndNewFrogsSitATurnOut) {
    playStill("r b r b r\n g-+@frog yBomb+@frog comb+@frog w+@frog v+@frog",
              R"({"frogs": {"min": 2}, "bombsConfig": {}})");
    idleMove();
    ASSERT_EQ(field().getFrogs().size(), 2u);
    for (const Fruit* frog : field().getFrogs())
        EXPECT_THAT(frog->toString(),
                    testing::AnyOf("Frog green (x=0, y=1)", "Frog biege (x=3, y=1)", "Frog violet (x=4, y=1)"));
    idleMove();
    ASSERT_EQ(field().getFrogs().size(), 2u);
    EXPECT_EQ(field().getFrogs().back()->slot().y(), 0);
}

TEST_F(Frogs, OneMadeInTheTopRowEscapesAtOnceAndNoneIsMadeWithoutSettings) {
    playStill("r+@frog", R"({"frogs": {"min": 1}})");
    idleMove();
    EXPECT_EQ(dialogs().open(), Open::ContinueOffer);

    playStill("witch+@frog opener+@frog gun+@frog", R"({"frogs": {"min": 3}})");
    idleMove();
    EXPECT_TRUE(field().getFrogs().empty()) << "a colour does not make a piece";

    playStill("r+@frog");
    idleMove();
    EXPECT_TRUE(field().getFrogs().empty());
    EXPECT_EQ(complaints("Frog cant add, have not frog config"), 1);
}

} // namespace
} // namespace game
