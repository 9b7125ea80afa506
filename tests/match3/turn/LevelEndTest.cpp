#include "kit/LevelTest.h"

#include "core/util/Printable.h"
#include "engine/base/Error.h"
#include "engine/time/Run.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/search/Suggest.h"
#include "match3/turn/bonus/TaskForceWinLevel.h"
#include "standin/BoardInspection.h"
#include "standin/Finger.h"
#include "state/PlaySeries.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf;
using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using Open = StandInDialogs::Open;
using Result = LevelSaves::Result;

constexpr const char* LAST_BOARD = "y g y\nr w r\ng r g";
constexpr double CLOCK_SECOND_MS = 61 * 1000.0 / 60;

struct SecuringSaves : StandInSaves {
    void secureWin(const Win& win) override { secured.push_back(win); }
    std::vector<Win> secured;
};

class LevelEnd : public kit::LevelTest {
protected:
    /// No red piece comes in, so the three of the drawing are all that can be collected.
    void playWith(const std::string& keys) {
        play(withSpareMove(LAST_BOARD),
             R"({"elementsChances": {"2": 1, "3": 1, "4": 1, "5": 1, "6": 1}, )" + keys + "}");
    }
    void matchReds() { swap({1, 2}, {1, 1}); }
};

TEST_F(LevelEnd, AWinIsRecordedOnceAndHandedToTheMap) {
    playWith(R"("victory": {"1": 3}, "moveLimit": 1, "scoreTargets": [100, 150, 200])");
    game().queueWinAddBooster(BOOSTER_FIREBALL);
    matchReds();
    EXPECT_THAT(saves().endings, ElementsAre(StandInSaves::Ending{LEVEL, 100, Result::Win, 1}));
    EXPECT_EQ(player().stock[BOOSTER_FIREBALL], 3);
    EXPECT_EQ(saves().submittedScore, 100);
    EXPECT_FALSE(shell().lastWin);

    step(1100);
    EXPECT_EQ(FruitGame::instance(), nullptr);
    EXPECT_EQ(shell().lastWin->level, LEVEL);
    EXPECT_THAT(stats().events, ElementsAre("levelStart", "levelWin"));
    EXPECT_EQ(playSeries().seriesExit, 1);
}

TEST_F(LevelEnd, TheMatchThatMeetsTheLastGoalIsPlayedToItsEndFirst) {
    const struct {
        const char* drawing;
        int color;
        int missing;
        const char* left;
        int score;
    } CASES[] = {
        {"r g r\nb r b", FRUIT_RED, 1, ". . .\nb g b", 120},
        {"r g r r\nb r b y", FRUIT_RED, 1, ". r| . .\nb g b y", 140},
        {"r g r- y b\nb r b", FRUIT_RED, 3, ". . . . .\nb g b", 100},
        {"w g wS\nb w b", FRUIT_WHITE, 3, ". . .\nb g b", 130},
    };
    for (const auto& [drawing, color, missing, left, score] : CASES) {
        play(withSpareMove(drawing),
             concat(R"({"elementsChances": {}, "moveLimit": 1, "victory": {")", color, R"(": 10}})"));
        game().victoryCondition()->change(color, 10 - missing);
        Finger::drag({1, 1}, {1, 0});
        runUntil("TaskStartWinnerBonus");
        EXPECT_EQ(board(2), kit::tidy(left));
        stepFrames(2);
        EXPECT_EQ(field().fruitEffectsLayer()->count(), 0) << "a picture stays where the piece was";
        settle();
        EXPECT_EQ(saves().endings.back().score, score) << drawing;
    }
}

TEST_F(LevelEnd, FromTheLastGoalOnTheWinIsSecuredAndTheClockStands) {
    const auto securing = make<SecuringSaves>();
    levelHost().saves = securing;
    playWith(R"("gameType": "time", "timeLimit": 40, "victory": {"1": 1})");
    Finger::drag({1, 2}, {1, 1});
    stepUntil([&] { return collected(FRUIT_RED) == 1; }, TURN_LIMIT_MS);
    EXPECT_EQ(securing->secured.size(), 1u);
    game().loseCondition()->startTime(); // as a piece of the same cascade that brings time
    game().onShowPopup();
    game().onHidePopup();
    game().startTimer();
    step(1.5 * CLOCK_SECOND_MS);
    EXPECT_EQ(left(), 40);
    settle();
    EXPECT_EQ(securing->secured.size(), 1u);
}

TEST_F(LevelEnd, TheGiftOfALessonIsSecuredAlsoWhenALoginHasBroughtSomebodyWhoHasHadIt) {
    const auto securing = make<SecuringSaves>();
    levelHost().saves = securing;
    playWith(R"("victory": {"1": 3}, "moveLimit": 1)");
    game().queueWinAddBooster(BOOSTER_FIREBALL);
    player().records[LEVEL].wins = 1;
    matchReds();
    ASSERT_EQ(securing->secured.size(), 1u);
    EXPECT_THAT(securing->secured[0].boosters, ElementsAre(BOOSTER_FIREBALL, BOOSTER_FIREBALL, BOOSTER_FIREBALL));
    EXPECT_EQ(player().stock[BOOSTER_FIREBALL], 0);
}

TEST_F(LevelEnd, ADominoLevelIsRecordedAndComparedWithFriendsInItsPoints) {
    playWith(R"("gameType": "domino", "victory": {}, "victoryScore": 300, "moveLimit": 1,
        "domino": {"combinations": [{"id": 0, "type": "match3_comb", "amount": 1}]})");
    matchReds();
    step(5000);
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_GE(saves().endings[0].score, 300);
    EXPECT_EQ(shell().comparedScore, saves().endings[0].score);
}

TEST_F(LevelEnd, ADominoLevelIsRecordedWithThePointsThatAreStillOnTheirWay) {
    const struct {
        const char* word;
        int goal;
        int score;
    } CASES[] = {{"butterfly1", BUTTERFLY, 200},
                 {"rSpirit", SPIRIT, 260},
                 {"treasure1", JEWEL, 1000},
                 {"amulet2", AMULET, 1000}};
    for (const auto& [word, goal, score] : CASES) {
        play(withSpareMove(concat(word, " ", word)),
             concat(R"({"gameType": "domino", "victoryScore": 900, "elementsChances": {}, "victory": {")", goal,
                    R"(": 9}})"));
        game().loseCondition()->setLeft(0);
        game().victoryCondition()->change(goal, 9);
        runUntil("TaskWinnerBonusGenerateStep");
        for (const int x : {0, 1})
            game().taskManager()->addTask(
                make<TaskRemoveOne>(field().getCellAt({x, 0}), Shape::None, NO_INITIATOR, BOOSTER_FIREBALL));
        settle();
        step(3000);
        EXPECT_EQ(saves().endings.back().score, score) << word;
        EXPECT_EQ(shell().lastWin->score, score) << word;
    }
}

TEST_F(LevelEnd, TheMapWaitsForTheAnswerOfTheSaves) {
    struct SlowSaves : StandInSaves {
        void endGame(int level, int score, Result result, std::function<void()> onDone, int stars) override {
            StandInSaves::endGame(level, score, result, {}, stars);
            answer = onDone;
        }
        std::function<void()> answer;
    };
    const auto slow = make<SlowSaves>();
    levelHost().saves = slow;
    playWith(R"("victory": {"1": 3}, "moveLimit": 1)");
    matchReds();
    step(5000);
    EXPECT_FALSE(shell().lastWin);
    slow->answer();
    EXPECT_TRUE(shell().lastWin);
}

TEST_F(LevelEnd, TheWinnerBonusSpendsWhatIsLeftInBatches) {
    const std::pair<const char*, std::vector<int>> cases[] = {
        {R"("moveLimit": 31)", {30, 6, 0}},
        {R"("moveLimit": 8)", {7, 1, 0}},
        {R"("moveLimit": 56)", {55, 0}},
        {R"("gameType": "time", "timeLimit": 40)", {40, 6, 0}},
    };
    for (const auto& [limit, expected] : cases) {
        playWith(std::string(R"("victory": {"1": 3}, )") + limit);
        Finger::drag({1, 2}, {1, 1});
        stepUntil([&] { return game().isGameWin(); }, TURN_LIMIT_MS);
        runUntil("TaskStartWinnerBonus");
        game().loseCondition()->setLeft(expected.front());
        std::vector<int> seen;
        stepUntil(
            [&] {
                if (seen.empty() || seen.back() != left())
                    seen.push_back(left());
                return currentTask() == "TaskForceWinLevel";
            },
            TURN_LIMIT_MS);
        EXPECT_EQ(seen, expected);
        EXPECT_TRUE(field().getAllWithActivationFruits().empty());
    }
}

TEST_F(LevelEnd, GunsAndDoorsThatTheWinnerBonusSetsOffDoNotHoldItUp) {
    play(withSpareMove("b- w gun opener g"));
    game().victoryCondition()->change(FRUIT_RED, 999);
    settle();
    EXPECT_THAT(takeTasks(),
                AllOf(Contains("TaskExplosionLineH@13"), Not(Contains(AnyOf("TaskGunShot@2", "TaskOpenDoors@2")))));
}

TEST_F(LevelEnd, IsAWinEvenWhenTheWinnerBonusCannotStart) {
    struct BrokenShell : StandInShell {
        void disableSleep(const std::string&) override { throw Error("broken"); }
    };
    levelHost().shell = make<BrokenShell>();
    expectTaskErrors = true;
    playWith(R"("victory": {"1": 3})");
    matchReds();
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_EQ(saves().endings[0].result, Result::Win);
}

TEST_F(LevelEnd, SupersThatStillWaitWhenTheBonusIsOverGoOffBeforeTheWin) {
    play(withSpareMove("bS y g y\nr w r gS\ng r g y"));
    const std::vector<Fruit*> supers = field().getFruitsByRank(RANK_S);
    for (Fruit* super : supers)
        game().lateTasks()->add(super);
    game().runWinnerBonus();
    run(make<TaskForceWinLevel>());
    for (const Fruit* super : supers)
        EXPECT_FALSE(super->slot());
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_EQ(saves().endings[0].result, Result::Win);
}

TEST_F(LevelEnd, SupersThatWaitAreAllAimedBeforeTheNextMoveAndByThemselvesOnceTheLevelIsWon) {
    for (const int goals : {1, 2, 99}) {
        play("r- r r bS y bS\n"
             "g  y w g  w y\n"
             "w  g y b  r g",
             concat(R"({"elementsChances": {}, "victory": {")", FRUIT_GREEN, "\": ", goals, "}}"));
        ASSERT_EQ(currentTask(), "TaskSuperFruitBlue");
        if (goals == 2)
            game().victoryCondition()->change(FRUIT_GREEN, 2); // something lands
        else
            for (const Slot target : {Slot(0, 2), Slot(1, 2), Slot(2, 2)})
                tap(target);
        step(20'000);
        EXPECT_EQ(currentTask(), goals == 99 ? "TaskSuperFruitBlue" : "") << board();
    }
}

TEST_F(LevelEnd, ASuperOfTheWinningMatchStrikesBeforeTheWinnerBonus) {
    for (const auto& [letter, color] : {std::pair{"b", FRUIT_BLUE}, {"g", FRUIT_GREEN}}) {
        play(withSpareMove(concat(letter, " r ", letter, "S w\nw ", letter, " y r")),
             concat(R"({"elementsChances": {}, "moveLimit": 3, "victory": {")", color, R"(": 2}})"));
        Finger::drag({1, 1}, {1, 0});
        ASSERT_TRUE(stepUntil([this] { return game().isWinnerBonus(); }, TURN_LIMIT_MS));
        EXPECT_TRUE(field().getFruitsByRank(RANK_S).empty());
        EXPECT_THAT(game().taskManager()->toString(), Not(testing::HasSubstr("TaskSuper")));
    }
}

TEST_F(LevelEnd, NothingFliesOverTheTitleOfTheWinnerBonus) {
    struct Titles : StandInDialogs {
        Ref<DisplayObject> makeWinnerBonusTitle() override { return title; }
        const Ref<DisplayObject> title = make<Sprite>();
    };
    play(withSpareMove("r r+ice1 g b\nw y r b"), R"({"elementsChances": {}, "victory": {"1": 3, "112": 1}})");
    const auto titles = make<Titles>();
    levelHost().dialogs = titles;
    game().victoryCondition()->change(ICE_BLOCK); // so this flower is one too many
    Finger::drag({2, 1}, {2, 0});
    for (runUntil("TaskDelay"); currentTask() == "TaskDelay"; stepFrames(1)) {
        const DisplayObject* top = &field();
        while (top->asSprite() && top->asSprite()->count() > 0)
            top = top->asSprite()->children().back();
        ASSERT_EQ(top, titles->title);
    }
}

TEST_F(LevelEnd, TheLastMoveBringsTheOfferAndThenTheLoss) {
    playWith(R"("moveLimit": 1)");
    matchReds();
    ASSERT_EQ(dialogs().open(), Open::ContinueOffer);
    dialogs().accept();
    settle();
    EXPECT_EQ(currentTask(), "TaskWait");
    EXPECT_EQ(left(), 5);
    EXPECT_EQ(game().loseCondition()->start(), 5);

    game().loseCondition()->setLeft(0);
    game().skipStep();
    settle();
    dialogs().decline();
    EXPECT_EQ(dialogs().open(), Open::Loss);
    EXPECT_THAT(saves().endings, ElementsAre(StandInSaves::Ending{LEVEL, 3, Result::LoseMove, 0}));
    dialogs().decline();
    EXPECT_EQ(shell().lastLoss, LEVEL);
    EXPECT_EQ(FruitGame::instance(), nullptr);
}

TEST_F(LevelEnd, TheClockStartsWithTheFirstSwapAndCutsTheWaitShort) {
    playWith(R"("gameType": "time", "timeLimit": 3)");
    step(10'000);
    EXPECT_EQ(left(), 3);
    swap({0, 0}, {1, 0});
    step(2 * CLOCK_SECOND_MS);
    EXPECT_EQ(left(), 1);
    step(CLOCK_SECOND_MS);
    ASSERT_EQ(dialogs().open(), Open::ContinueOffer);

    dialogs().accept();
    EXPECT_EQ(left(), 3) << "never above the level's total";
    step(1.5 * CLOCK_SECOND_MS);
    EXPECT_EQ(left(), 2);
    EXPECT_EQ(currentTask(), "TaskWait");
    step(2 * CLOCK_SECOND_MS);
    dialogs().decline();
    EXPECT_THAT(saves().endings, ElementsAre(StandInSaves::Ending{LEVEL, 1, Result::LoseTime, 0}));
}

TEST_F(LevelEnd, ALevelThatAsksForNothingIsWonWhenItsTimeIsUp) {
    playWith(R"("gameType": "time", "timeLimit": 2, "victory": {})");
    swap({0, 0}, {1, 0});
    step(3 * CLOCK_SECOND_MS);
    settle();
    EXPECT_EQ(dialogs().open(), Open::None);
    ASSERT_EQ(saves().endings.size(), 1u);
    EXPECT_EQ(saves().endings[0].result, Result::Win);
}

TEST_F(LevelEnd, ACascadeEndsBeforeTheTimeIsDeclaredUp) {
    playWith(R"("gameType": "time", "timeLimit": 1)");
    swap({0, 0}, {1, 0});
    step(400);
    matchReds();
    EXPECT_EQ(dialogs().open(), Open::ContinueOffer);
    EXPECT_EQ(collected(FRUIT_RED), 3);
    EXPECT_EQ(findFlaw(field()), "");
}

TEST_F(LevelEnd, TimePiecesAddTheirSecondsOnArrivalOrAtOnceByBooster) {
    play(withSpareMove("rTime g bTime"), R"({"gameType": "time", "timeLimit": 60})");
    game().loseCondition()->setLeft(10);
    hit({0, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    EXPECT_EQ(left(), 13);
    game().loseCondition()->stopTime();
    hit({2, 0});
    game().loseCondition()->stopTime();
    EXPECT_EQ(left(), 13);
    step(1000);
    EXPECT_EQ(left(), 16);

    play(withSpareMove("r g r\nb rTime y\nw y b"), R"({"moveLimit": 1, "elementsChances": {}})");
    swap({1, 1}, {1, 0});
    EXPECT_EQ(dialogs().open(), Open::ContinueOffer) << "seconds are no moves";
    EXPECT_EQ(left(), 0);
}

TEST_F(LevelEnd, SecondsThatTheLastMoveBringsCountThoughTheClockRunsOutMeanwhile) {
    const auto matchAsTheClockRunsOut = [this](int afterMs, int goal) {
        play(withSpareMove("r g r\nb rTime y\nw y b"),
             concat(R"({"gameType": "time", "timeLimit": 60, "elementsChances": {}, "victory": {"1": )", goal, "}}"));
        swap({0, 0}, {1, 0}); // starts the clock
        game().loseCondition()->setLeft(1);
        step(CLOCK_SECOND_MS - afterMs);
        Finger::drag({1, 1}, {1, 0});
        step(afterMs + 50);
        EXPECT_EQ(left(), 0);
        settle();
    };
    for (const int afterMs : {150, 700}) { // while the pieces still change places, and while the seconds fly
        matchAsTheClockRunsOut(afterMs, 99);
        EXPECT_EQ(currentTask(), "TaskWait");
        EXPECT_EQ(left(), 3);
        step(3 * CLOCK_SECOND_MS);
        EXPECT_EQ(dialogs().open(), Open::ContinueOffer) << "the clock runs again";
    }
    matchAsTheClockRunsOut(150, 3);
    EXPECT_EQ(playSeries().stepsLeftWhenWin, 3) << "the winner bonus spends them";
}

TEST_F(LevelEnd, ABoardWithoutAMoveIsReshuffledUnlessTheFirstLessonShows) {
    const char* dead = "r g b y\nb y r g\nr g b y\nb y r g";
    tutorial().shown = true;
    play(dead);
    EXPECT_TRUE(Suggest::allMoves(field()).empty());

    for (Fruit* piece : field().getAllFruits())
        piece->poseByEditor = false;
    tutorial().shown = false;
    game().skipStep();
    settle();
    EXPECT_THAT(takeTasks(), ElementsAre("TaskDelay@1", "TaskShuffle@1"));
    EXPECT_FALSE(Suggest::allMoves(field()).empty());
    EXPECT_EQ(findFlaw(field()), "");
}

TEST_F(LevelEnd, AFailedReshuffleEndsTheLevelOrRestartsIt) {
    play("r g r\nb y b");
    ASSERT_EQ(dialogs().open(), Open::NoMoves);
    EXPECT_EQ(board(), kit::tidy("r g r\nb y b"));
    dialogs().accept();
    step(1100);
    EXPECT_THAT(stats().events, Contains("levelRestart"));
    settle();
    dialogs().decline();
    settle();
    EXPECT_EQ(dialogs().open(), Open::Loss);
    EXPECT_EQ(saves().endings.size(), 2u) << "one for each play";
    EXPECT_EQ(std::ranges::count(stats().events, "levelLose"), 2);

    play("r g r\nb y b");
    dialogs().accept();
    stats().events.clear();
    play(LAST_BOARD);
    step(2000);
    EXPECT_THAT(stats().events, Not(Contains("levelRestart"))) << "the delayed restart ended with its level";
}

TEST_F(LevelEnd, WhoKeepsLosingOrLeavingOrHasNoLifeIsOfferedALogin) {
    struct Prompts : StandInDialogs {
        bool canShowLoginPrompt() const override { return true; }
        void queueLoginPrompt() override { ++queued; }
        int queued = 0;
    };
    const auto offersLogin = [this](void (FruitGame::*end)()) {
        start(LAST_BOARD);
        const auto prompts = make<Prompts>();
        levelHost().dialogs = prompts;
        (game().*end)();
        return prompts->queued == 1;
    };
    for (const bool third : {false, false, true})
        EXPECT_EQ(offersLogin(&FruitGame::exitGame), third);
    for (const bool third : {false, false, true})
        EXPECT_EQ(offersLogin(&FruitGame::gameLose), third);
    EXPECT_FALSE(offersLogin(&FruitGame::exitGame));
    player().lives = 0;
    EXPECT_TRUE(offersLogin(&FruitGame::exitGame));
}

TEST_F(LevelEnd, ARestartOrExitAtAnyMomentLeavesNothingBehind) {
    playWith(R"("victory": {"1": 3}, "moveLimit": 3)");
    leave();
    step(3000);
    const std::size_t objects = Object::liveCount();
    for (int frames = 1; frames < 400; frames += 13) {
        playWith(R"("victory": {"1": 3}, "moveLimit": 3)");
        Finger::drag({1, 2}, {1, 1});
        stepFrames(frames);
        if (!FruitGame::instance())
            break;
        game().restartLevel();
        settle();
        step(1500);
        EXPECT_EQ(collected(FRUIT_RED), 0);
        EXPECT_EQ(board(3), kit::tidy(LAST_BOARD));
        game().exitGame();
    }
    leave();
    step(3000);
    EXPECT_EQ(Object::liveCount(), objects);
}

TEST_F(LevelEnd, ATutorialThatFailsLeavesALevelToPlay) {
    struct BrokenTutorial : StandInTutorial {
        bool learnGame(FruitField&, const LevelParams&) override { throw Error("broken"); }
    };
    levelHost().tutorial = make<BrokenTutorial>();
    player().currentLevel = LEVEL;
    playWith(R"("victory": {"1": 3})");
    EXPECT_EQ(complaints("ERROR INIT HELPER"), 1);
    matchReds();
    EXPECT_EQ(saves().endings.size(), 1u);
}

TEST_F(LevelEnd, TheStartHandsOutItemsAndHelp) {
    player().stock[LevelPlayer::START_PLUS_SUPER] = 1;
    player().jammedLevel = LEVEL;
    start(LAST_BOARD);
    EXPECT_EQ(field().getFruitsByRank(RANK_S).size(), 1u);
    EXPECT_EQ(left(), 23);
    start(". .\n.+@blocker .+@blocker\n.+@blocker .+@blocker", R"({"elementsChances": {"6": 1}})");
    EXPECT_EQ(field().getFruitsByRank(RANK_S).size(), 1u) << "lined up with others by the opening fall";

    player().stock.clear();
    start("r+@stampRand rTime+@stampRand g+@spiritRand rFrog+@spiritRand",
          R"({"victory": {"90": 1}, "ingridients": {"90": {"min": 0, "max": 1}}})");
    EXPECT_EQ(kit::elementsText(field()), kit::tidy("rStamp rStamp gSpirit rFrog"));
    EXPECT_EQ(left(), 20);
}

} // namespace
} // namespace game
