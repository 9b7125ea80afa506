#include "LevelScreenTest.h"
#include "assets/TesselAssets.h"
#include "level/Banners.h"
#include "level/screen/BossContainer.h"
#include "match3/animations/CloudTargetAnimation.h"
#include "match3/animations/FireBallAnimation.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/search/Suggest.h"
#include "match3/specials/boss/BossAnimation.h"
#include "match3/turn/Continuation.h"
#include "player/model/UserLevels.h"
#include "player/saves/Saves.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using kit::node;
using Playing = LevelScreenTest;

TEST_F(Playing, AShippedLevelIsWonByTapsRecordedAndLeftBehindWhole) {
    begin({.mirelLevel = 1005});
    LevelParams::levelFile()["1005"].set("moveLimit", 60);
    play(1005);
    const Weak<ScreenGame> played = &screen();
    const auto securedLevel = [] { return Saves::load("", false)["secured_win"]["level"].toInt(); };
    bool banner = false, secured = false;
    stage().on(DisplayObject::FRAME, log, [&] {
        secured = secured || (inLevel() && game().isWinnerBonus() && securedLevel() == 1005);
        if (inLevel())
            for (DisplayObject* shown : game().field()->textLayer()->children())
                banner = banner || dynamic_cast<PopupWin*>(shown);
    });
    while (inLevel() && !openDialog())
        makeMove();
    step(2000);

    EXPECT_TRUE(banner && secured);
    EXPECT_EQ(securedLevel(), 0) << "it has been recorded";
    EXPECT_TRUE(screenState().isMirelWorld());
    EXPECT_EQ(dataOf(Dialogs::PopupLevelWin).level, 1005);
    EXPECT_EQ(UserLevels::getLevelRecord(1005)->win_count, 1);
    EXPECT_EQ(player().mirel_level(), 1006);
    EXPECT_FALSE(played || FruitGame::instance());
    EXPECT_EQ(&TesselAssets::instance().additionalAssets(), &TesselAssets::instance().getAssets());
    EXPECT_THAT(log->takeFaults(), testing::IsEmpty());
}

TEST_F(Playing, AWinWithTheLastMoveIsSecuredWithoutABonus) {
    begin({.mirelLevel = 1005});
    play(BOARD, R"({"moveLimit": 1, "victory": {"1": 3}})");
    bool secured = false;
    stage().on(DisplayObject::FRAME, log, [&] { secured |= Saves::load("", false)["secured_win"].isObject(); });
    matchRed();
    EXPECT_TRUE(secured);
}

TEST_F(Playing, EveryShippedLevelOpensWithItsNumberAndItsGoalsOnTheScreen) {
    begin({.mirelLevel = 1120});
    for (const std::string& key : LevelParams::levelFile().keys()) {
        const int level = std::stoi(key);
        // Of the levels that are derived from Mirel's, those with a panel of their own.
        const auto params = LevelParams::getLevelById(level);
        if (level < 1001 && !params->isBossLevel() && !params->isDominoLevel())
            continue;
        SCOPED_TRACE(level);
        Display::startLevel(level);
        ASSERT_TRUE(
            stepUntil([] { return inLevel() && !screenState().changingScreen && screen().isActive(); }, 20'000));
        for (int n = 1; n <= std::ssize(screen().goalSlots().goals()); ++n) {
            const Sprite* place =
                game().isBossGame() ? screen().getBossItemContainer(n) : screen().getIngridContainer(n);
            ASSERT_TRUE(place && place->parent()->visible()) << n;
            EXPECT_GT(place->at(place->count() - 1)->width(), 40) << n;
        }
        EXPECT_EQ(textOf("tfLevel"), concat("Level ", params->shownNumber()));
        EXPECT_EQ(seen("tfLevel2"), params->isMineLevel());
        const FruitField& board = *game().field();
        EXPECT_LT(node(params->isMineLevel() ? "tfLevel2" : "tfLevel").bounds().bottom(),
                  board.toGlobal(board.getFieldStart().corner()).y);
        EXPECT_THAT(log->takeFaults(), testing::IsEmpty());
        game().quit();
        settle();
    }
}

TEST_F(Playing, AGoalCountsAtOnceShowsAtLandingAndIsTickedOnceUntilARestart) {
    begin({});
    play(BOARD, R"({"victory": {"1": 3, "5": 500}, "elementsChances": {"2": 1, "3": 1, "4": 1, "6": 1}})");
    EXPECT_FALSE(seen("PanelIngred/PanelIngridItem3") || seen("PanelDomino") || seen("PanelBoss"));
    Finger::drag({1, 1}, {1, 0});
    stepUntil([] { return game().victoryCondition()->countID(FRUIT_RED) == 3; }, 2000);
    EXPECT_EQ(textOf("PanelIngred/PanelIngridItem1/tfCount"), "0/3");
    step(3000);
    EXPECT_EQ(textOf("PanelIngred/PanelIngridItem1/tfCount"), "3/3");
    EXPECT_EQ(textOf("PanelTimeMoves/tfCount"), "19");
    const auto ticks = [] {
        return std::ranges::count(node<Sprite>("PanelIngred/PanelIngridItem1").children(), "IconCheck",
                                  [](DisplayObject* child) { return child->name(); });
    };
    game().victoryCondition()->draw();
    EXPECT_EQ(ticks(), 1);

    const Point place = game().field()->position();
    game().restartLevel();
    EXPECT_EQ(ticks(), 0);
    EXPECT_EQ(textOf("PanelIngred/PanelIngridItem1/tfCount"), "0/3");
    EXPECT_EQ(game().field()->position(), place);
}

TEST_F(Playing, AFriendsExtraMovesAreForOneStartOfTheirLevel) {
    begin({});
    player().acceptedJammedHelp = true;
    player().acceptedJammedLevel = DRAWN;
    for (const auto& [level, moves] : {std::pair{DRAWN + 1, 20}, {DRAWN, 23}, {DRAWN, 20}}) {
        play(BOARD, "{}", level);
        EXPECT_EQ(left(), moves);
        game().quit();
        settle();
    }
}

TEST_F(Playing, MovingIconsReactWhenTheirCountChangesAndComeToRest) {
    begin({});
    play(BOARD, R"({"victory": {"106": 9, "118": 9, "160": 9}})");
    const auto iconOf = [](int n) { return screen().getIngridContainer(n)->children().back(); };
    const auto cloud = iconOf(1).as<CloudTargetAnimation>();
    const auto shot = iconOf(2).as<FireBallAnimation>();
    const auto coloured = iconOf(3).as<CloudTargetAnimation>();
    const auto moving = [&] { return std::vector{!cloud->isIdle(), shot->isShooting(), !coloured->isIdle()}; };
    for (const int type : {CLOUD, FIREBALL, COLORED_CLOUD, FIREBALL}) {
        game().victoryCondition()->change(type);
        game().victoryCondition()->draw();
        EXPECT_EQ(moving(), (std::vector{type == CLOUD, type == FIREBALL, type == COLORED_CLOUD}));
        step(1000);
        EXPECT_THAT(moving(), testing::Each(false));
    }
}

TEST_F(Playing, TheBarRunsThroughTheStarsCentresAndThenASecondLapWhichARestartUndoes) {
    begin({});
    play(BOARD, R"({"scoreTargets": [100, 150, 200]})");
    DisplayObject& fill = *screen().progressFill();
    const auto centreOf = [&](int star) {
        return screen().getProgressStarActive(star)->bounds().center().x - fill.x();
    };
    const double length = node("ProgressOver").width() - 1;
    const std::pair<double, double> cases[] = {
        {1, centreOf(1)}, {1.25, (centreOf(1) + centreOf(2)) / 2}, {2, length}, {3, length / 2}, {5, length}};
    for (const auto& [progress, filled] : cases) {
        screen().setProgress(progress);
        step(600);
        EXPECT_NEAR(fill.width(), filled, 0.01) << progress;
        EXPECT_EQ(seen("ProgressStarsOverflow"), progress > 2);
    }

    game().restartLevel();
    settle();
    EXPECT_TRUE(seen("ProgressStarInactive1") && !seen("ProgressStarsOverflow"));
    game().setBonusSuperScore(1499); // of 999: 150 percent
    EXPECT_TRUE(seen("ProgressStarActive2") && !seen("ProgressStarActive3"));
}

TEST_F(Playing, TheFirstPieceAndTheLastMoveAreSeenOnTheirBars) {
    begin({});
    play(BOARD);
    const auto rideTo = [](double progress) {
        screen().setProgress(progress);
        step(600);
        return node("AvaPlayer").x();
    };
    EXPECT_LT(rideTo(0) + 1, rideTo(0.01));
    EXPECT_LT(node("PanelTimeMovesProgress").boundsIn(nullptr).bottom(),
              node("PanelTimeMoves/txt").boundsIn(nullptr).y);
}

TEST_F(Playing, TheCellsInUseSitInTheMiddleAtOneScaleAlsoUnderABoss) {
    begin({});
    play(BOARD);
    const auto middle = [] { return game().field()->toGlobal(Slot(2, 2).center()); };
    const Point plain = middle();
    const double scale = screen().fieldScale();
    EXPECT_NEAR(plain.x, 540, 0.01);
    EXPECT_NEAR(scale * FIELD_MAX_SIZE * CELL_WIDTH, 972, 0.01);
    game().quit();
    settle();

    play(BOARD, R"({"gameType": "boss", "bossHitPoints": 50})");
    EXPECT_EQ(screen().fieldScale(), scale);
    EXPECT_GT(middle().y, plain.y);
}

TEST_F(Playing, ABossFlinchesStrikesAndWhenBeatenForTheFirstTimeOpensTheNextPlace) {
    begin({.mirelLevel = 1030});
    play(BOARD, R"({"gameType": "boss", "bossHitPoints": 500, "victory": {"1": 1, "118": 1}})", 1030);
    int flinches = 0;
    screen().on(GameScreenEvent::BOSS_DAMAGE_COMPLETE, log, [&] { ++flinches; });
    const auto figure = [] { return screen().bossContainer()->animation()->state(); };
    const auto lean = [] { return std::abs(screen().bossFigure()->rotation()); }; // of the picture in its place
    const auto health = [] {
        return screen().progressFill()->boundsIn(nullptr).right() - node("IconHeartProgress").boundsIn(nullptr).right();
    };
    const double fullHealth = health(); // as it is seen beside the heart

    game().victoryCondition()->change(FIREBALL, 200);
    screen().bossDamage();
    EXPECT_EQ(figure(), BossAnimation::DAMAGE_STATE);
    step(100);
    EXPECT_GT(lean(), 0.05);
    step(2900);
    EXPECT_LT(lean(), 0.03);
    EXPECT_EQ(flinches, 1);
    EXPECT_EQ(figure(), BossAnimation::IDLE_2_STATE);
    EXPECT_NEAR(health(), 0.6 * fullHealth, 1);

    Finger::drag({2, 4}, {3, 4}); // violet does not hurt it
    EXPECT_TRUE(stepUntil([&] { return figure() == BossAnimation::ATTACK_STATE; }, 10'000));
    settle();

    game().victoryCondition()->change(FRUIT_RED, 300);
    EXPECT_TRUE(stepUntil([] { return screen().mode() == MODE_BOSS_BONUS; }, 5000));
    EXPECT_TRUE(seen("ProgressBar/Progress") && !seen("ProgressBoss") && !seen("IconHeartProgress"));
    ASSERT_TRUE(stepUntil([] { return DialogManager::isDialogs(); }, 120'000));
    EXPECT_TRUE(dataOf(Dialogs::PopupLevelWinBoss).openLoc);
}

TEST_F(Playing, WhoeverWinsTheVeryFirstLevelSeesAllItsStars) {
    begin({});
    play(BOARD, R"({"victory": {"1": 3}, "scoreTargets": [100, 150, 200]})", 1);
    const auto stars = [] {
        return seen("ProgressStarActive1") + seen("ProgressStarActive2") + seen("ProgressStarActive3");
    };
    const double length = node("ProgressOver").width() - 1;
    const auto filledAt = [](double progress) {
        screen().setProgress(progress);
        step(600);
        return screen().progressFill()->width();
    };
    EXPECT_LT(filledAt(1.1), length);
    EXPECT_EQ(stars(), 0);
    game().victoryCondition()->change(FRUIT_RED, 3);
    EXPECT_EQ(filledAt(1.1), length);
    EXPECT_EQ(stars(), 3);
    const double secondLap = filledAt(2.1);
    EXPECT_GT(secondLap, 0);
    EXPECT_LT(secondLap, length);
}

TEST_F(Playing, ABossStrikeEndsWellWhateverCutsIntoIt) {
    const auto pause = [] {
        DialogManager::showDialog(Dialogs::PopupLevelExit({}));
        step(5000);
        closeDialog();
    };
    const auto restart = [] { game().restartLevel(); };
    const auto beginStrike = [] {
        const std::vector<Suggest::Move> moves = Suggest::allMoves(*game().field());
        Finger::drag(moves.front().first, moves.front().second);
        return stepUntil([] { return screen().startPlayAttackBossAnimation; }, 30'000);
    };
    begin({.mirelLevel = 1030});
    for (const int intoStrikeMs : {20, 700, 1400}) {
        play(BOARD, R"({"gameType": "boss", "bossHitPoints": 500, "moveLimit": 30, "victory": {"118": 1}})");
        for (const std::function<void()>& cutIn : std::vector<std::function<void()>>{pause, restart}) {
            ASSERT_TRUE(beginStrike()) << intoStrikeMs;
            step(intoStrikeMs);
            cutIn();
            settle();
            EXPECT_TRUE(screen().isActive() && !screen().startPlayAttackBossAnimation) << intoStrikeMs;
            EXPECT_EQ(screen().bossContainer()->animation()->state(), BossAnimation::IDLE_1_STATE);
        }
        ASSERT_TRUE(beginStrike()) << intoStrikeMs;
        step(intoStrikeMs);
        game().quit();
        settle();
        EXPECT_FALSE(inLevel());
        while (openDialog())
            closeDialog();
    }
}

TEST_F(Playing, ALostLevelGoesOnIsGivenUpAndReplayedOnTheSameScreen) {
    begin({});
    play(BOARD, R"({"gameType": "time", "timeLimit": 20})");
    matchRed();
    step(25'000);
    ASSERT_EQ(openDialog(), Dialogs::PopupPrefailMobile);
    Continuation::goOn(game(), Continuation::FOR_COINS);
    step(3000);
    EXPECT_EQ(left(), 20) << "never beyond the limit, and the clock waits for the dialog";
    closeDialog();
    step(3100);
    EXPECT_EQ(left(), 17);

    step(20'000);
    closeDialog();
    Continuation::giveUp(game());
    Continuation::giveUp(game());
    settle();
    dataOf(Dialogs::PopupLevelLoss).restartLevel();
    closeDialog();
    step(10'000);
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(textOf("PanelTimeMoves/tfCount"), "20");
    matchRed();
    step(1100);
    EXPECT_LT(left(), 20);
}

TEST_F(Playing, AWinWithoutItsBannersArtStillLeadsToItsDialog) {
    begin({});
    AssetManagerZip& assets = TesselAssets::instance().getAssets();
    const auto loseSkeleton = [&](const char* name) { assets.removeObject(name); };
    const auto loseAtlas = [&](const char* name) { assets.removeTextureAtlas(name); };
    for (const std::function<void(const char*)>& lose :
         std::vector<std::function<void(const char*)>>{loseSkeleton, loseAtlas}) {
        play(BOARD, R"({"victory": {"1": 3}})");
        for (const char* banner : {TesselAtlas::POPUP_MAGIFICATION, TesselAtlas::POPUP_WIN})
            lose(banner);
        matchRed();
        ASSERT_TRUE(stepUntil([] { return openDialog() == Dialogs::PopupLevelWin; }, 120'000));
        closeDialog();
        log->takeFaults();
    }
}

TEST_F(Playing, ALevelWhoseDialogsCannotBeBuiltStillEnds) {
    begin({});
    for (const DialogId id : std::initializer_list<DialogId>{Dialogs::PopupPrefailBoss, Dialogs::PopupLevelLossBoss})
        DialogManager::addRows({{id, [] { return nullptr; }}});
    for (const bool falls : {true, false}) {
        play(BOARD, R"({"gameType": "boss", "bossHitPoints": 500, "moveLimit": 1})");
        Finger::drag({1, 1}, {1, 0});
        ASSERT_TRUE(stepUntil([] { return game().isGameLose(); }, 10'000));
        if (falls)
            game().setBonusSuperScore(500);
        settle();
        EXPECT_TRUE(screenState().isMirelWorld());
        EXPECT_EQ(openDialog() == Dialogs::PopupLevelWinBoss, falls);
    }
    EXPECT_EQ(player().life(), 4);
}

TEST_F(Playing, LeavingWhileItLoadsOrFailingToBuildLeadsBackToTheMap) {
    begin({});
    for (int frames = 0; frames < 12; ++frames) {
        Display::startLevel(1007);
        stepFrames(frames);
        Display::leaveLevel();
        settle();
        ASSERT_FALSE(FruitGame::instance()) << frames;
    }
    EXPECT_THAT(log->takeFaults(), testing::IsEmpty());

    Display::startLevel(1007);
    stepUntil([] { return FruitGame::instance() != nullptr; }, 1000);
    screen().on(GameScreenEvent::CONSTRUCT_COMPLETE, log, [] { node("ElementsSettings").dispose(); });
    step(3000);
    EXPECT_TRUE(screenState().isMirelWorld() && Display::levelFailedToStart());
    EXPECT_FALSE(FruitGame::instance());
}

/// With the game's own dialogs.
TEST_F(Playing, ARestlessPlayerIsNeverStranded) {
    ScreenTest::begin({.mirelLevel = 1120, .coins = 60, .boosters = {{17, 9}, {18, 9}, {19, 9}, {20, 9}}});
    const auto any = [](int count) { return static_cast<int>(eng::random() * count); };
    const char* const buttons[] = {"ItemBooster1", "ItemBooster2", "ItemBooster3", "ItemBooster4",     "BtnUseV",
                                   "BtnUseV",      "BtnNotUsedV",  "BtnSettings",  "PanelCoins/BtnAdd"};
    for (const int level : {1009, 1012, 1015, 1016, 1050, 1090}) {
        SCOPED_TRACE(level);
        Display::startLevel(level);
        ASSERT_TRUE(stepUntil([] { return inLevel() && !screenState().changingScreen; }, 10'000));
        for (int deed = 0; deed < 400 && inLevel(); ++deed, stepFrames(1 + any(20))) {
            const Slot slot = Slot::fromIndex(any(FIELD_MAX_CELLS));
            const int choice = any(10);
            if (openDialog())
                DialogManager::hideCurrentDialogs();
            else if (choice == 0)
                pressBack();
            else if (choice < 4)
                kit::tap(buttons[any(std::size(buttons))]);
            else if (const auto moves = Suggest::allMoves(*game().field()); choice < 7 && !moves.empty())
                Finger::drag(moves[0].first, moves[0].second);
            else
                Finger::tap(slot);
        }
        settle();
        if (inLevel())
            game().quit();
        while (DialogManager::clearQueue(), stepUntil([] { return bool(openDialog()); }, 2000))
            DialogManager::hideDialog(DialogManager::currentDialog(), true);
    }
}

TEST_F(Playing, OnlyTheLevelThatThePlayerStandsOnIsTaught) {
    struct Teacher : LevelTutorial {
        bool learnGame(FruitField&, const LevelParams& level) override { return taught.emplace_back(level.id()); }
        std::vector<int> taught;
    };
    begin({.mirelLevel = 1004});
    const auto teacher = make<Teacher>();
    levelHost().tutorial = teacher;
    for (const int level : {1003, 1004}) {
        play(level);
        game().quit();
        settle();
    }
    EXPECT_EQ(teacher->taught, std::vector{1004});
}

} // namespace
} // namespace game
