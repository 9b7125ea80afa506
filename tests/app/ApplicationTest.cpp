#include "app/Application.h"

#include "core/log/Log.h"
#include "engine/input/Input.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"
#include "kit/Gestures.h"
#include "kit/Packs.h"
#include "kit/TextBoard.h"
#include "level/PlayScreen.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/goals/VictoryCondition.h"
#include "match3/turn/limits/LoseCondition.h"

#include <gmock/gmock.h>

namespace game {
namespace {

constexpr double PATIENCE_MS = 60'000;

/// The whole program with its real packs, driven by taps and keys.
class Playing : public kit::EngineTest {
protected:
    Playing() : EngineTest(kit::withPacks()) {}

    void launch(int level) {
        _application = Application::launch(level);
        awaitMove();
    }
    static FruitGame& game() { return *FruitGame::instance(); }

    void awaitMove() {
        stepFrames(2);
        const auto waits = [this] {
            return _application->screen() && game().taskManager()->isPlay() && game().taskManager()->currentTask() &&
                   game().taskManager()->currentTask()->role() == Task::Role::PlayerWait;
        };
        ASSERT_TRUE(stepUntil(waits, PATIENCE_MS));
        stepFrames(2);
    }
    static void awaitCard() {
        ASSERT_TRUE(stepUntil([] { return kit::findNode("Card") != nullptr; }, PATIENCE_MS));
        step(500);
    }
    static void move() {
        const Suggest::Move move = Suggest::allMoves(*game().field()).at(0);
        kit::drag(game().field()->toGlobal(move.first.center()), game().field()->toGlobal(move.second.center()));
    }

    Ref<Application> _application;
};

TEST_F(Playing, AWinLeadsToTheNextLevel) {
    launch(1001);
    move();
    awaitMove();
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
        game().victoryCondition()->change(color, 100);
    awaitCard();
    EXPECT_EQ(FruitGame::instance(), nullptr);
    kit::tap("Card/BtnPlay_normal");
    awaitMove();
    EXPECT_EQ(game().levelNumber(), 1002);
    EXPECT_THAT(Log::getLoggerData().log, testing::HasSubstr("START LEVEL 1002"));
}

TEST_F(Playing, ALossOffersToGoOnAndThenToPlayAgain) {
    launch(1014);
    const int moves = game().loseCondition()->left();
    game().loseCondition()->setLeft(1);
    move();
    awaitCard();
    kit::tap("Card/BtnExitPopup_normal");
    awaitCard();
    input().key(Key::Enter);
    awaitMove();
    EXPECT_EQ(game().loseCondition()->left(), moves);
    EXPECT_EQ(kit::findNode("Card"), nullptr);
}

TEST_F(Playing, TheMenuAndTheBackgroundHoldTheClock) {
    launch(1009);
    move();
    awaitMove();
    input().key(Key::Back);
    awaitCard();
    const int seconds = game().loseCondition()->left();
    step(5000);
    kit::tap("Card/BtnCloseViolet");
    app().setBackground(true);
    step(5000);
    app().setBackground(false);
    EXPECT_NEAR(game().loseCondition()->left(), seconds, 1);
    step(3100);
    EXPECT_LE(game().loseCondition()->left(), seconds - 3);
}

TEST_F(Playing, TheMenuNeverSharesTheScreenWithALoss) {
    launch(1015);
    input().key(Key::Back);
    awaitCard();
    game().setGameLose(true); // as a frog does that was getting away when the menu opened
    levelHost().dialogs->showContinueOffer(game(), false);
    awaitCard();
    kit::tap("Card/BtnExitPopup_normal");
    ASSERT_EQ(kit::findNode("Card"), nullptr);

    // Against a boss the loss comes a moment after the offer has closed.
    input().key(Key::Back);
    stepFrames(1);
    EXPECT_EQ(kit::findNode("Card"), nullptr);
    awaitCard();
    input().key(Key::Enter);
    awaitMove();
    EXPECT_EQ(kit::findNode("Card"), nullptr);
}

TEST_F(Playing, ASpiritSplashesOnlyOnAGoalOfSpirits) {
    launch(1001);
    for (const int goal : {CLOUD, SPIRIT}) {
        const Value level = kit::levelEntry("r r g r").set("victory", Value::object().set(std::to_string(goal), 5));
        LevelParams::setLevelFile(Value::object().set(std::to_string(game().levelNumber() + 1), level));
        input().key(Key('n'));
        awaitMove();
        _application->screen()->playSpiritSplash();
        EXPECT_EQ(kit::findNode("SpiritSplash") != nullptr, goal == SPIRIT);
    }
}

TEST_F(Playing, EveryLevelOpensWithAllItsArt) {
    std::vector<std::string> errors;
    Log::setErrorLog([&](Printables words) { errors.push_back(joined(words)); });
    launch(1001);
    for (int level = 1001; level <= 1120; ++level) {
        ASSERT_EQ(game().levelNumber(), level);
        EXPECT_THAT(std::exchange(errors, {}), testing::IsEmpty()) << level;
        input().key(Key('n'));
        awaitMove();
    }
    EXPECT_EQ(game().levelNumber(), 1001);
    Log::setErrorLog({});
}

} // namespace
} // namespace game
