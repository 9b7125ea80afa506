#include "kit/LevelTest.h"

#include "engine/base/Random.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "match3/cascade/TaskLose.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "standin/Finger.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;
using Open = StandInDialogs::Open;
using Result = LevelSaves::Result;

constexpr const char* BOARD = "y g y\nr w r\ng r g";
constexpr const char* DEAD_BOARD = "r g r\nb y b";
constexpr const char* NO_REDS = R"({"elementsChances": {"2": 1, "3": 1, "4": 1, "5": 1, "6": 1}, )";

/// Two ends of a level that meet: whichever comes first, the level has one result.
class Interruption : public kit::LevelTest {
protected:
    void playWith(const std::string& keys, const char* drawing = BOARD) {
        play(withSpareMove(drawing), NO_REDS + keys + "}");
        saves().endings.clear();
    }
    void beginMatch() { Finger::drag({1, 2}, {1, 1}); }
    /// As a flight does that counts when it lands.
    void meetGoals() { game().victoryCondition()->change(FRUIT_RED, 999); }

    static std::vector<Result> results() {
        std::vector<Result> all;
        for (const StandInSaves::Ending& ending : saves().endings)
            all.push_back(ending.result);
        return all;
    }
};

TEST_F(Interruption, GoalsMetInAnyFrameBeforeTheOfferWinTheLevel) {
    const std::pair<const char*, const char*> losses[] = {
        {R"("moveLimit": 1)", BOARD},
        {R"("gameType": "time", "timeLimit": 1)", BOARD},
        {R"("moveLimit": 2, "bombsConfig": {"quantity": 1})", "y g y # rBomb\nr w r\ng r g"},
    };
    for (const auto& [keys, drawing] : losses) {
        for (int frames = 1;; ++frames) {
            seedRandom(1);
            playWith(keys, drawing);
            beginMatch();
            stepFrames(frames);
            if (dialogs().open() != Open::None)
                break;
            const std::string task = currentTask();
            meetGoals();
            settle();
            ASSERT_THAT(results(), ElementsAre(Result::Win)) << keys << " during " << task;
        }
    }
}

TEST_F(Interruption, GoalsMetBehindTheOfferWinOnceWhenThePlayerGoesOn) {
    playWith(R"("moveLimit": 1)");
    beginMatch();
    settle();
    meetGoals();
    dialogs().accept();
    EXPECT_TRUE(game().isGameWin());

    runUntil("TaskDelay");
    meetGoals();
    settle();
    EXPECT_THAT(takeTasks(true), Contains(StartsWith("TaskStartWinnerBonus")).Times(1));
    EXPECT_THAT(results(), ElementsAre(Result::Win));
}

TEST_F(Interruption, AFailingReshuffleAndTheLastGoalGiveOneResult) {
    tutorial().shown = true;
    play(DEAD_BOARD);
    tutorial().shown = false;
    game().taskManager()->addTask(make<TaskShuffle>());
    game().skipStep();
    ASSERT_EQ(currentTask(), "TaskShuffle");
    meetGoals();
    stepFrames(2);
    EXPECT_EQ(dialogs().open(), Open::None);

    play(DEAD_BOARD);
    ASSERT_EQ(dialogs().open(), Open::NoMoves);
    meetGoals();
    EXPECT_FALSE(game().isGameWin()) << "the loss is recorded";
    dialogs().decline();
    settle();
    EXPECT_EQ(dialogs().open(), Open::Loss);
}

TEST_F(Interruption, AWonLevelCannotBeGivenUp) {
    playWith(R"("victory": {"1": 3}, "moveLimit": 1)");
    beginMatch();
    settle();
    game().exitGame();
    step(1100);
    EXPECT_THAT(results(), ElementsAre(Result::Win));
    EXPECT_TRUE(shell().lastWin);
}

/// Leaves and flowers land up to two seconds after the hit.
TEST_F(Interruption, WhatIsOnItsWayLandsBeforeALossIsDecided) {
    const struct {
        const char* keys;
        const char* drawing;
    } losses[] = {
        {R"("moveLimit": 1)", BOARD},
        {R"("gameType": "time", "timeLimit": 1)", BOARD},
        {R"("moveLimit": 2, "bombsConfig": {"quantity": 1})", "y g y # rBomb\nr w r\ng r g"},
    };
    for (const auto& [keys, drawing] : losses) {
        SCOPED_TRACE(keys);
        for (const bool wins : {true, false}) {
            playWith(keys, drawing);
            Ref<OnItsWay> leaf = OnItsWay::note();
            beginMatch();
            step(8000);
            ASSERT_EQ(dialogs().open(), Open::None);
            if (wins)
                meetGoals();
            leaf = nullptr;
            settle();
            EXPECT_EQ(dialogs().open(), wins ? Open::None : Open::ContinueOffer);
            EXPECT_EQ(results().size(), wins ? 1u : 0u);
        }
    }

    tutorial().shown = true;
    play(DEAD_BOARD);
    tutorial().shown = false;
    Ref<OnItsWay> leaf = OnItsWay::note();
    game().taskManager()->addTask(make<TaskShuffle>());
    game().skipStep();
    step(3000);
    ASSERT_EQ(dialogs().open(), Open::None);
    meetGoals();
    leaf = nullptr;
    settle();
    EXPECT_EQ(dialogs().open(), Open::None);
    EXPECT_TRUE(game().isGameWin());
}

TEST_F(Interruption, GoalsMetBehindADeclinedOfferWinTheLevel) {
    playWith(R"("moveLimit": 1)");
    beginMatch();
    settle();
    ASSERT_EQ(dialogs().open(), Open::ContinueOffer);
    meetGoals();
    dialogs().decline();
    settle();
    EXPECT_THAT(results(), ElementsAre(Result::Win));
}

TEST_F(Interruption, AGoalThatLandsBehindTheQuestionWhetherToLeaveOrAfterItWinsTheLevel) {
    for (const bool late : {false, true}) {
        playWith(R"("moveLimit": 5)");
        Ref<OnItsWay> flower = OnItsWay::note();
        game().onShowPopup();
        if (!late) {
            meetGoals();
            flower = nullptr;
        }
        game().exitGame();
        game().onHidePopup();
        game().startTimer();
        step(100);
        EXPECT_THAT(results(), ElementsAre());
        meetGoals();
        flower = nullptr;
        settle();
        EXPECT_THAT(results(), ElementsAre(Result::Win));
    }
    playWith(R"("moveLimit": 5)");
    game().exitGame();
    EXPECT_THAT(results(), ElementsAre(Result::LoseMove));
}

TEST_F(Interruption, ALevelThatIsBeingLeftRestsUntilAllHasLanded) {
    for (const bool wins : {true, false}) {
        playWith(R"("moveLimit": 5)");
        Ref<OnItsWay> flower = OnItsWay::note();
        game().exitGame();
        beginMatch();
        screen().boosters().press(BOOSTER_FIREBALL);
        step(2000);
        EXPECT_EQ(left(), 5);
        EXPECT_TRUE(screen().isExitLocked());
        if (wins)
            meetGoals();
        flower = nullptr;
        settle();
        EXPECT_THAT(results(), ElementsAre(wins ? Result::Win : Result::LoseMove));
    }
}

TEST_F(Interruption, ALossIsNotDecidedBehindADialog) {
    for (const bool shuffles : {true, false}) {
        tutorial().shown = true;
        play(DEAD_BOARD);
        tutorial().shown = false;
        saves().endings.clear();
        Ref<OnItsWay> leaf = OnItsWay::note();
        const Ref<Task> task = shuffles ? Ref<Task>(make<TaskShuffle>()) : make<TaskLose>(TaskLose::LOSE_TYPE_BOMB);
        game().taskManager()->addTask(task);
        game().skipStep();
        stepFrames(2);
        game().onShowPopup();
        leaf = nullptr;
        step(1000);
        EXPECT_EQ(dialogs().open(), Open::None);
        EXPECT_THAT(results(), ElementsAre());
        game().onHidePopup();
        step(1000);
        EXPECT_EQ(dialogs().open(), shuffles ? Open::NoMoves : Open::ContinueOffer);
    }
}

TEST_F(Interruption, WhatIsOnItsWayWhenTheWinnerBonusEndsCountsForTheScore) {
    playWith(R"("victory": {"1": 3}, "moveLimit": 1)");
    Ref<OnItsWay> spirit = OnItsWay::note();
    beginMatch();
    step(10'000);
    EXPECT_THAT(results(), ElementsAre());
    game().victoryCondition()->change(FRUIT_RED, 3);
    spirit = nullptr;
    settle();
    ASSERT_THAT(results(), ElementsAre(Result::Win));
    EXPECT_EQ(saves().endings[0].score, 200);
}

TEST_F(Interruption, AWinEndsTheAimOfABoosterAndKeepsIt) {
    playWith(R"("moveLimit": 5)");
    player().stock[BOOSTER_FIREBALL] = 2;
    screen().boosters().press(BOOSTER_FIREBALL);
    settle();
    ASSERT_TRUE(screen().checkUseBooster());
    meetGoals();
    settle();
    EXPECT_THAT(results(), ElementsAre(Result::Win));
    EXPECT_EQ(player().stock[BOOSTER_FIREBALL], 2);
}

TEST_F(Interruption, AFallGoesOnWhereAProcessThatStoodStillHadLeftIt) {
    playWith(R"("moveLimit": 5)");
    beginMatch();
    runUntil("TaskFall");
    stepFrames(5);
    engine().stop();
    step(20'000);
    engine().start();
    for (int frame = 0; frame < 60; ++frame) {
        stepFrames(1);
        for (const Fruit* piece : field().getAllFruits())
            ASSERT_LE(piece->y(), piece->slot().corner().y + 1);
    }
    EXPECT_EQ(currentTask(), "TaskWait");
}

TEST_F(Interruption, ABombAndTheClockInOneTurnBringOneOffer) {
    playWith(R"("gameType": "time", "timeLimit": 30)");
    game().taskManager()->addTask(make<TaskLose>(TaskLose::LOSE_TYPE_LOSE), 0);
    game().loseCondition()->setLeft(0);
    run(make<TaskLose>(TaskLose::LOSE_TYPE_BOMB));
    dialogs().accept();
    game().skipStep();
    settle();
    EXPECT_EQ(dialogs().open(), Open::None);
}

TEST_F(Interruption, TheClockStandsBehindADialog) {
    playWith(R"("gameType": "time", "timeLimit": 30)");
    swap({0, 0}, {1, 0});
    game().stop();
    game().stopTimer();
    meetGoals();
    step(5000);
    EXPECT_EQ(left(), 30) << "the victory ended the paused wait";

    playWith(R"("gameType": "time", "timeLimit": 30)");
    swap({0, 0}, {1, 0});
    run(make<TaskLose>(TaskLose::LOSE_TYPE_IMPOSSIBLE_SHUFFLE));
    step(5000);
    EXPECT_EQ(left(), 30) << "the level is lost";
}

TEST_F(Interruption, APauseAsTheSwapIsAskedForOnlyPutsItOff) {
    playWith(R"("moveLimit": 5)");
    field().dispatcher()->on(GameScreenEvent::SWAP, &field(), [this] { game().stop(); });
    beginMatch();
    step(2000);
    EXPECT_EQ(left(), 5);
    game().resume();
    settle();
    EXPECT_EQ(left(), 4);
    EXPECT_EQ(collected(FRUIT_RED), 3);
}

TEST_F(Interruption, ABeigeSuperInTheLastMoveStillBeatsTheBoss) {
    playWith(R"("gameType": "boss", "bossHitPoints": 10, "victory": {"1": 1}, "moveLimit": 1)", "y g y\nwS b w\ng w g");
    game().victoryCondition()->change(FRUIT_RED, 8);
    beginMatch();
    settle();
    EXPECT_THAT(results(), ElementsAre(Result::Win));
}

TEST_F(Interruption, APieceThatTwoBombsPushGetsItsSizeBack) {
    playWith(R"("moveLimit": 5)", "rT gT\nbutterfly3 #");
    const Fruit* survivor = at({0, 1});
    hit({0, 0});
    step(1000);
    ASSERT_TRUE(survivor->slot());
    EXPECT_DOUBLE_EQ(survivor->fruitScale(), 1);
}

} // namespace
} // namespace game
