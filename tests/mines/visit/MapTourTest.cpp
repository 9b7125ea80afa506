#include "tutorials/map/MapTour.h"

#include "MineTest.h"
#include "core/text/LangManager.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/services/Services.h"
#include "kit/FakeNetwork.h"
#include "player/saves/Saves.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Tourist.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {
namespace {

class MapTutorial : public MineTest {
protected:
    void arrive() {
        prepare(TutorialState::LEVEL_MAP_TUTOR);
        goToMap();
    }

    static bool hasRun() {
        return SharedManager::getSetting(SharedManager::KEY_COOKIES, TutorialState::NEED_SHOW_MAP_TUTORIAL).truthy();
    }
    static bool hasSavedHouse() {
        return std::ranges::any_of(Saves::load()["resources"].items(),
                                   [](const Value& item) { return item["id"].toInt() == Showroom::HOUSE; });
    }
    static void expectPlayerIsFree() {
        EXPECT_TRUE(hasRun());
        EXPECT_FALSE(tutorialState().isMapTutorial || tutorialState().onScreen || kit::findNode("MapTour"));
    }
};

TEST_F(MapTutorial, LeadsFromTheSixthWinThroughWheelAndHouseIntoTheMine) {
    prepare(6);
    goToMap();
    ASSERT_NO_FATAL_FAILURE(winByPlaying(6));
    touch("BtnCloseViolet");

    for (const char* token : {"tutorial_map_home", "tutorial_map_plot", "tutorial_map_mine", "tutorial_map_wheel",
                              "tutorial_build_3", "tutorial_map_built", "tutorial_map_more", "tutorial_map_source",
                              "tutorial_map_enter", "tutorial_map_level"}) {
        ASSERT_EQ(Tourist::awaitSentence(), LangManager::get(token));
        EXPECT_FALSE(kit::reachable(&kit::node("BtnShop"))) << token;
        Tourist::act();
    }
    touch("BtnCloseViolet");
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_level")) << "she points there again";
    EXPECT_FALSE(hasRun());
    Tourist::act();
    step(1000);
    DialogManager::hideCurrentDialogs(true); // without its close button, as for an invitation
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_level"));
    Tourist::act();
    touch("BtnPlay");
    ASSERT_TRUE(stepUntil(inLevel, 10'000));

    expectPlayerIsFree();
    EXPECT_TRUE(hasSavedHouse());
    EXPECT_EQ(UserCraftItems::getCountById(Showroom::LOGS), 0);
    EXPECT_FALSE(player().map_tutorial);
}

TEST_F(MapTutorial, IsOverAtOnceWithoutAMine) {
    prepare(TutorialState::LEVEL_MAP_TUTOR);
    CraftResources::setMinesOpen(false);
    goToMap();
    tutorialState().startMapTutor();
    expectPlayerIsFree();
    EXPECT_FALSE(hasSavedHouse());
    EXPECT_TRUE(stepUntil([] { return DialogManager::isVisible(Dialogs::PopupLevelStart); }, 10'000));
}

TEST_F(MapTutorial, BeginsOnTheNextMapWhenThePlayerHasLeftBefore) {
    arrive();
    ASSERT_FALSE(tutorialState().isMapTutorial);
    rebuildMap();
    goToMap();
    EXPECT_TRUE(Tourist::followTo("tutorial_map_home"));
}

TEST_F(MapTutorial, BeginsAnewWhenTheRunWasKilled) {
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_more"));
    restart();
    log = make<LogWatch>();
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    EXPECT_THAT(UserCraftItems::list(), testing::IsEmpty());
    EXPECT_TRUE(Tourist::followTo("tutorial_map_level"));
}

TEST_F(MapTutorial, TurnsItsOwnWheelWhileThatOfAWonMineCoolsDown) {
    prepare(TutorialState::LEVEL_MAP_TUTOR, {FIRST, FIRST + 1, FIRST + 2, FIRST + 3, FIRST + 4});
    CraftResources::getMineData(Showroom::MINE)->setTimeLeftToRestore(3600);
    goToMap();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    touch("mineWheel");
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_wheel"));
    EXPECT_TRUE(Tourist::followTo("tutorial_map_built"));
}

TEST_F(MapTutorial, WaitsForTheEndOfALoginThatMayBringAnotherPlayer) {
    arrive();
    servers.setLatency(3000);
    MobileNetworkingManager::goOffline({});
    step(5000);
    ASSERT_TRUE(MobileNetworkingManager::isSwitching());
    EXPECT_FALSE(tutorialState().isMapTutorial);
    EXPECT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_home"));
}

TEST_F(MapTutorial, LeavesWhatWasBuiltElsewhereToItsOwner) {
    const auto hasGarden = [] { return UserCraftItems::isUserHave(std::to_string(Showroom::GARDEN)); };
    const auto logIn = [] {
        MobileNetworkingManager::connectToSocialWeb();
        step(10'000);
        ASSERT_TRUE(CurrentNetwork::isFb());
    };
    services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                    "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
    kit::FakeNetwork::install("77");
    prepare(TutorialState::LEVEL_MAP_TUTOR);
    logIn();
    UserCraftItems::setListSoc(Value::object({{std::to_string(Showroom::GARDEN), 1}}));
    MobileNetworkingManager::goOffline({});
    step(10'000);
    ASSERT_FALSE(hasGarden());

    goToMap();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_more"));
    logIn();
    EXPECT_TRUE(hasGarden());
    ASSERT_TRUE(Tourist::followTo("tutorial_map_level")) << "the tour is due for this player, too";
    Tourist::act();
    touch("BtnPlay");
    ASSERT_TRUE(stepUntil(inLevel, 10'000));
    EXPECT_TRUE(hasGarden() && hasSavedHouse());
}

TEST_F(MapTutorial, StepsAsideForAnotherDialogAndEndsWhenThatLeadsAway) {
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    DialogManager::showDialog(Dialogs::PopupMirelWorld);
    step(2 * MapTour::PATIENCE_SECONDS * 1000);
    touch("BtnCloseViolet");
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_mine"));

    ASSERT_TRUE(Tourist::followTo("tutorial_map_more"));
    Display::switchScreen(MIRELWORLD_SCREEN);
    step(3000);
    expectPlayerIsFree();
    EXPECT_TRUE(hasSavedHouse()) << "it was built";
}

TEST_F(MapTutorial, GoesOnWithTheHouseThatWasFinishedBehindAnotherDialog) {
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_build_3"));
    Tourist::act();
    DialogManager::showDialog(Dialogs::PopupMirelWorld);
    ASSERT_TRUE(stepUntil([] { return DialogManager::isQueued(Dialogs::PopupBuff); }, 10'000));
    touch("BtnCloseViolet");
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_built"));
    Tourist::act();
    EXPECT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_more"));
}

TEST_F(MapTutorial, AHouseThatStoodBeforeOutlastsIt) {
    prepare(TutorialState::LEVEL_MAP_TUTOR);
    UserCraftItems::setListSoc(Value::object({{UserCraftItems::HOUSE_ID, 1}}));
    goToMap();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    EXPECT_FALSE(UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID));
    EXPECT_TRUE(hasSavedHouse()) << "the run may end here";
    Display::switchScreen(MIRELWORLD_SCREEN);
    step(3000);
    expectPlayerIsFree();
    EXPECT_TRUE(UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID));
}

TEST_F(MapTutorial, TakesNoLogsThatWereThereBefore) {
    prepare(TutorialState::LEVEL_MAP_TUTOR);
    UserCraftItems::setListSoc(Value::object({{UserCraftItems::TYPE_LOGS, 5}}));
    goToMap();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    EXPECT_EQ(UserCraftItems::getCountById(Showroom::LOGS), 0) << "it shows how they are won";
    ASSERT_TRUE(Tourist::followTo("tutorial_map_more"));
    Display::switchScreen(MIRELWORLD_SCREEN);
    step(3000);
    EXPECT_TRUE(hasSavedHouse());
    EXPECT_EQ(UserCraftItems::getCountById(Showroom::LOGS), 5);
}

TEST_F(MapTutorial, LooksForNothingMoreToBuildWhenTheBenchesStand) {
    prepare(TutorialState::LEVEL_MAP_TUTOR);
    UserCraftItems::setListSoc(Value::object({{std::to_string(Showroom::BENCHS), 1}}));
    goToMap();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_built"));
    Tourist::act();
    EXPECT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_enter"));
}

TEST_F(MapTutorial, BeginsOnceTheExitDialogOverItIsClosed) {
    arrive();
    ASSERT_FALSE(tutorialState().isMapTutorial);
    input().key(Key::Back);
    ASSERT_TRUE(stepUntil([] { return tutorialState().isMapTutorial; }, 10'000));
    step(3000);
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupExit));
    touch("BtnCloseViolet");
    EXPECT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_home"));
}

TEST_F(MapTutorial, StepsAsideForAMinesWheelThatThePlayerHasOpened) {
    arrive();
    DialogManager::showDialog(Dialogs::PopupWheel2({.id = 1}));
    ASSERT_TRUE(stepUntil([] { return tutorialState().isMapTutorial; }, 10'000));
    step(2 * MapTour::PATIENCE_SECONDS * 1000);
    touch("BtnCloseViolet");
    EXPECT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_home"));
}

TEST_F(MapTutorial, FindsItsPlaceAgainAfterAChangeOfTheScreensSize) {
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    stage().setSize(1080, 2200);
    ASSERT_EQ(Tourist::awaitSentence(), LangManager::get("tutorial_map_mine"));
    EXPECT_TRUE(Tourist::followTo("tutorial_map_wheel"));
}

TEST_F(MapTutorial, GivesUpWhenAStepDoesNotCome) {
    arrive();
    ASSERT_TRUE(Tourist::followTo("tutorial_map_mine"));
    DialogManager::setScreenRestriction(MAIN_SCREEN, Dialogs::PopupWheel2);
    Tourist::act();
    step(MapTour::PATIENCE_SECONDS * 1000 + 1000);
    EXPECT_THAT(log->takeFaults(), testing::ElementsAre(testing::HasSubstr("cannot go on")));
    expectPlayerIsFree();
    EXPECT_FALSE(hasSavedHouse());
    enter();
}

} // namespace
} // namespace game
