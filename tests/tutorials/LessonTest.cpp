#include "engine/display/Quad.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/VictoryCondition.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "showroom/LogWatch.h"
#include "showroom/Pupil.h"
#include "showroom/Showroom.h"
#include "standin/Finger.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "tutorials/level/LessonStep.h"
#include "tutorials/overlay/TutorialOverlay.h"
#include "ui/controls/GuiEvent.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {
namespace {

constexpr int SWAP = 1001, FIREBALL_LEVEL = 1005, CLOCK = 1009, TORNADO = 1011, AIM = 1012;

class Lessons : public kit::ScreenTest {
protected:
    void SetUp() override {
        begin({.mirelLevel = SWAP});
        log = make<LogWatch>();
        displayDispatcher().on(GuiEvent::TUTORIAL_COMPLETE, log, [this] { ++completed; });
    }

    /// As a player who has just come that far.
    void learn(int level) {
        if (inLevel())
            leave();
        Showroom::changeUser({{"mirel_level", level}, {"life", 5}});
        play(level);
    }
    void leave() {
        Display::leaveLevel();
        settle();
    }
    static void follow(int actions) {
        for (int done = 0; done < actions && Pupil::act(); ++done) {
        }
    }

    static LevelTutorial& tutorial() { return *levelHost().tutorial; }
    static bool says(const char* token) {
        return Pupil::awaitStep() && textOf("TutorialOverlay/txt") == LangManager::get(token);
    }
    static int left() { return game().loseCondition()->left(); }

    Ref<LogWatch> log;
    int completed = 0;
};

TEST_F(Lessons, AllThatAreShippedCanBeFollowedByTheHandAlone) {
    int taught = 0, dropped = 0;
    for (int level = 1001; LevelParams::levelFile().has(concat(level)); ++level) {
        const std::vector<LessonStep> steps = LessonStep::read(LevelParams::getLevelById(level)->tutorial);
        if (steps.empty())
            continue;
        SCOPED_TRACE(level);
        learn(level);
        std::set<std::string> heard;
        for (int actions = 0; actions < 12 && Pupil::awaitStep(); ++actions) {
            heard.insert(textOf("TutorialOverlay/txt"));
            Pupil::act();
        }
        ASSERT_EQ(completed, ++taught);
        for (const LessonStep& step : steps) {
            const bool missed = !heard.contains(LangManager::get(step.token));
            EXPECT_TRUE(!missed || !step.pieces.empty()) << step.token;
            dropped += missed;
        }

        step(1000);
        stepUntil([] { return !screen().checkUseBooster(); }, 10'000);
        settle();
        EXPECT_FALSE(kit::findNode("TutorialOverlay") || tutorialState().onScreen);
        const int before = left();
        for (int tries = 0; tries < 20 && left() == before && inLevel(); ++tries)
            makeMove();
        EXPECT_NE(left(), before) << "the level is the player's again";
    }
    EXPECT_GE(taught, 22);
    EXPECT_LE(dropped, 1);
    EXPECT_THAT(log->takeFaults(), testing::IsEmpty());
}

TEST_F(Lessons, NothingButWhatIsAskedTakesATouchAndTheLevelCannotBeLeft) {
    learn(SWAP);
    const int moves = left();
    for (const Slot slot : ALL_SLOTS) {
        for (const Direction way : {NEAR_LEFT, NEAR_RIGHT}) {
            if (slot + way)
                Finger::drag(slot, slot + way);
            stepFrames(1);
        }
    }
    EXPECT_FALSE(kit::reachable(&kit::node("BtnSettings")));
    screen().exitClickHandler();
    settle();
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_EQ(left(), moves);
    EXPECT_TRUE(says("tutorial_swap"));

    follow(1);
    ASSERT_TRUE(says("tutorial_goals"));
    EXPECT_EQ(left(), moves - 1);
    kit::tap("BtnSettings");
    EXPECT_TRUE(tutorial().onScreen()) << "too soon to have been read";
    step(500);
    kit::tap("BtnSettings");
    EXPECT_FALSE(tutorial().hasInstance() || seen("PanelSettings"));
    EXPECT_TRUE(
        stepUntil([] { return std::ranges::any_of(game().field()->getAllFruits(), &Fruit::isHintState); }, 20'000));
}

TEST_F(Lessons, ATapThatWaitedForALongFrameWasNotMeantForTheNewSentence) {
    const auto overlay = make<TutorialOverlay>(make<Quad>(100, 100));
    stage().add(overlay);
    int taps = 0;
    engine().setFrameRate(1000 / TutorialOverlay::READING_TIME_MS);
    for (const int heard : {0, 1}) {
        overlay->show({.onTap = [&] { ++taps; }});
        step(heard * TutorialOverlay::READING_TIME_MS);
        kit::tap({5, 5});
        EXPECT_EQ(taps, heard);
        overlay->animateHide();
    }
}

TEST_F(Lessons, TheBoosterIsFreeAndTheFirstWinBringsThree) {
    UserBoosters::addToBooster(BOOSTER_FIREBALL, 1);
    learn(FIREBALL_LEVEL);
    EXPECT_FALSE(seen("ItemBooster1/Counter"));
    follow(1);
    Finger::tap({0, 8});
    Finger::tap({3, 3}); // lit, but not under the hand
    stepFrames(3);
    EXPECT_FALSE(screen().boosters().isApplyVisible());
    follow(3);
    ASSERT_EQ(completed, 1);
    EXPECT_EQ(textOf("ItemBooster1/Counter/txt"), "1");

    for (const VictoryParam& goal : game().levelParams()->victory)
        game().victoryCondition()->change(goal.fruitId, 999);
    ASSERT_TRUE(stepUntil([] { return !inLevel(); }, 300'000));
    EXPECT_EQ(UserBoosters::getCountById(BOOSTER_FIREBALL), 4);

    settle();
    play(FIREBALL_LEVEL);
    EXPECT_FALSE(tutorial().hasInstance()) << "a replay";
}

TEST_F(Lessons, ABoosterThatIsPutBackIsTakenAgain) {
    for (const auto& [level, taps] : {std::pair{FIREBALL_LEVEL, 4}, {TORNADO, 6}}) {
        SCOPED_TRACE(level);
        learn(level);
        while (!screen().boosters().isPanelApplyVisible())
            follow(1);
        follow(1);
        screen().boosters().onBoosterCancelHandler();
        step(1000);
        follow(taps);
        EXPECT_EQ(std::exchange(completed, 0), 1);
    }
}

TEST_F(Lessons, TheClockStandsUntilTheLastStepHasEnded) {
    learn(CLOCK);
    const int seconds = left();
    follow(3);
    step(10'000);
    EXPECT_EQ(left(), seconds);
    follow(1);
    ASSERT_EQ(completed, 1);
    step(1100);
    EXPECT_EQ(left(), seconds - 1);
}

TEST_F(Lessons, AStepGivesWayToADialogAndBeginsAgain) {
    for (const auto& [level, actions, token] :
         {std::tuple{TORNADO, 4, "tutorial_tornado"}, {AIM, 1, "tutorial_aim_blue"}, {SWAP, 1, "tutorial_goals"}}) {
        SCOPED_TRACE(token);
        learn(level);
        follow(actions);
        ASSERT_TRUE(says(token));
        ASSERT_TRUE(Showroom::show(Dialogs::PopupLevelExit));
        EXPECT_FALSE(tutorialState().onScreen);
        kit::tap("BtnCloseViolet");
        Showroom::settle();
        EXPECT_TRUE(says(token));
        follow(8);
        EXPECT_EQ(std::exchange(completed, 0), 1);
    }
}

TEST_F(Lessons, StepsThatTheBoardCannotServeAreDropped) {
    Showroom::changeUser({{"mirel_level", DRAWN}});
    play("r g r y b\n b r y w g\n w y b g w+fog", R"({
        "suggestCord_step1": [[4, 2]], "helper_step1_text": "tutorial_swap",
        "suggestCord_step2": [[2, 2]], "helper_step2_text": "tutorial_aim_blue",
        "suggestCord_step3": [], "helper_step3_text": "tutorial_frog",
        "suggestCord_step4": [[0, 0, 0, 0, 0, 0, 4]], "helper_step4_text": "tutorial_fireball",
        "suggestCord_step5": [[1]], "helper_step5_text": "tutorial_fog_spreads",
        "helper_elementsGUI": {"3": {"pieces": [84]}, "4": {"fireball": true}, "5": {"pieces": [127]}}})");
    EXPECT_TRUE(says("tutorial_fog_spreads"));
}

TEST_F(Lessons, TheyEndWithTheirBoard) {
    learn(SWAP);
    game().restartLevel();
    EXPECT_TRUE(says("tutorial_swap")) << "a step was showing";
    step(1000);
    follow(1);
    game().restartLevel();
    settle();
    EXPECT_FALSE(tutorial().hasUncompletedSteps());

    learn(FIREBALL_LEVEL);
    leave();
    EXPECT_FALSE(tutorial().hasInstance() || tutorialState().onScreen);

    learn(SWAP);
    for (const VictoryParam& goal : game().levelParams()->victory)
        game().victoryCondition()->change(goal.fruitId, 999);
    stepFrames(2);
    EXPECT_FALSE(tutorial().hasInstance() || tutorialState().onScreen) << "the level is decided";
}

} // namespace
} // namespace game
