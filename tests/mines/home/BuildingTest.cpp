#include "HomeTest.h"
#include "core/events/GameEvent.h"
#include "kit/Reports.h"
#include "mines/build/BuildCraftController.h"
#include "mines/home/BuildAnimations.h"
#include "mines/home/BuildHintManager.h"
#include "mines/home/Buildings.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Lives.h"
#include "rules/LevelParams.h"
#include "shell/LevelFollowUp.h"
#include "showroom/LogWatch.h"
#include "showroom/Market.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using namespace Showroom;
using Home = HomeTest;

template <class Kind>
int countIn(const Sprite& sprite) {
    return std::ranges::count_if(sprite.children(), [](const auto& child) { return dynamic_cast<Kind*>(child.get()); });
}

TEST_F(Home, WhatIsMissingIsBoughtAndTheGardenGivesAMove) {
    arriveHome({{HOUSE, 1}, {LOGS, 2}, {BARK, 1}});
    const kit::Reports reports;
    const int moves = LevelParams::getLevelById(1008)->moveLimit();
    tapAndSettle(&signOf("Garden"));
    ASSERT_EQ(open(), Dialogs::PopupBuildMobile);
    EXPECT_EQ(textAt("tfBuildName"), "Garden");
    EXPECT_EQ(textAt("CraftItem_2/tfCountItem"), "1/3");
    EXPECT_EQ(textAt("CraftItem_3/BtnBuy/txt"), "26");
    EXPECT_FALSE(kit::reachable(&inDialog("CraftItem_1/BtnBuy")));

    tapAndSettle(&inDialog("CraftItem_2/BtnBuy"));
    step(1000);
    EXPECT_FALSE(kit::reachable(&inDialog("BtnBuild")));
    tapAndSettle(&inDialog("CraftItem_3/BtnBuy"));
    step(1000);
    EXPECT_EQ(player().coins(), 100 - 10 - 26);

    tapAndSettle(&inDialog("BtnBuild"));
    ASSERT_TRUE(stepUntil([] { return countIn<BuildDustAnimation>(home()) > 0; }, 2000));
    EXPECT_EQ(countIn<BuildHummerAnimation>(home()), 1);
    ASSERT_TRUE(stepUntil([] { return open() == Dialogs::PopupBuff; }, 4000) && Showroom::settle());
    EXPECT_EQ(textAt("tfDescr"), "+1 move in every level");
    tapAndSettle(&inDialog("BtnCloseViolet"));

    EXPECT_EQ(countIn<BuildAnimation>(home()), 0);
    EXPECT_EQ(stateOf("Garden"), 1);
    EXPECT_TRUE(kit::node("FenceTrees3/State2").visible());
    EXPECT_EQ(player().coins(), 100 - 10 - 26 - 20);
    EXPECT_EQ(owned(LOGS) + owned(BARK) + owned(STONES), 0);
    EXPECT_EQ(LevelParams::getLevelById(1008)->moveLimit(), moves + 1);
    EXPECT_THAT(reports.events("coinsSpent", {"from", "item", "coins", "amount"}),
                testing::ElementsAre("pay_from_craft item_3 10 2", "pay_from_craft item_9 26 2",
                                     "pay_from_action item_42 20 1"));

    tapAndSettle(home().toGlobal({100, 1400})); // its apple trees
    ASSERT_EQ(open(), Dialogs::PopupBuildMobile);
    EXPECT_TRUE(inDialog("IconDone").visible());
}

TEST_F(Home, TheHouseAndTheBenchesChangeTheLives) {
    arriveHome({{LOGS, 7}, {BARK, 2}});
    const int lives = player().max_life(), period = Lives::refillPeriod();
    for (const char* name : {"House", "Benchs"}) {
        map().goToBuild(name, true);
        tapAndSettle(&signOf(name));
        tapAndSettle(&inDialog("BtnBuild"));
        ASSERT_TRUE(stepUntil([] { return open() == Dialogs::PopupBuff; }, 4000) && Showroom::settle());
        tapAndSettle(&inDialog("BtnCloseViolet"));
    }
    EXPECT_EQ(player().life(), lives + 1);
    EXPECT_EQ(player().max_life(), lives + 1);
    EXPECT_EQ(Lives::refillPeriod(), period - 300);
}

TEST_F(Home, ShortOfCoinsTheShopOpensAndItsClosingBuys) {
    arriveHome({{LOGS, 2}, {BARK, 3}}, 25);
    priceCoinPacks();
    for (const int coins : {25, 26}) {
        if (!open())
            tapAndSettle(&signOf("Garden"));
        tapAndSettle(&inDialog("CraftItem_3/BtnBuy"));
        ASSERT_EQ(open(), Dialogs::PopupBuyCoins);
        EXPECT_EQ(DialogManager::currentDialog()->request().record<BuyCoinsData>()->needCoins, 26);
        changeUser({{"coins", coins}});
        DialogManager::hideCurrentDialogs();
        step(100);
        ASSERT_TRUE(Showroom::settle());
        ASSERT_EQ(open(), Dialogs::PopupBuildMobile);
        EXPECT_EQ(textAt("tfBuildName"), "Garden");
        EXPECT_EQ(owned(STONES), coins == 26 ? 2 : 0);
    }
    EXPECT_TRUE(inDialog("BtnBuild").visible());
}

TEST_F(Home, ABuildingTellsItsPriceAndIsNotTriedWithoutTheCoins) {
    arriveHome({{LOGS, 4}, {BARK, 2}}, 9);
    priceCoinPacks();
    tapAndSettle(&signOf("House"));
    EXPECT_EQ(textAt("BtnBuild/txt"), "");
    kit::tap(&inDialog("CellBenchs"));
    step(600);
    EXPECT_EQ(textAt("BtnBuild/txt"), "10");
    tapAndSettle(&inDialog("BtnBuild"));
    ASSERT_EQ(open(), Dialogs::PopupBuyCoins);
    changeUser({{"coins", 10}});
    DialogManager::hideCurrentDialogs();
    step(100);
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(textAt("tfBuildName"), "Benches");
    tapAndSettle(&inDialog("BtnBuild"));
    EXPECT_EQ(owned(BENCHS), 1);
    EXPECT_EQ(player().coins(), 0);
}

TEST_F(Home, OneThatALoginHasBroughtMeanwhileIsNotBoughtAgain) {
    arriveHome({{LOGS, 6}}, 100, 18);
    tapAndSettle(&signOf("Fence"));
    giveCraftItems({{FENCE, 1}});
    tapAndSettle(&inDialog("BtnBuild"));
    EXPECT_FALSE(open());
    EXPECT_EQ(owned(FENCE), 1);
    EXPECT_EQ(owned(LOGS), 6);
    EXPECT_EQ(player().coins(), 100);
    tapAndSettle(&building("Fence").building());
    EXPECT_TRUE(inDialog("IconDone").visible());
}

TEST_F(Home, EachBuildingStandsOnItsSiteWhenItIsPaid) {
    arriveHome({}, 1000, 150);
    for (const Value& entry : Buildings::all()) {
        const std::string name = entry["name"].toText();
        SCOPED_TRACE(name);
        if (name == Buildings::BRIDGE)
            continue;
        EXPECT_EQ(stateOf(name), 0);
        for (const Value& need : entry["need"].items())
            giveCraftItems({{need["id"].toInt(), need["count"].toInt()}});
        BuildCraftController::buyBuilding(entry);
        ASSERT_TRUE(stepUntil([] { return open() == Dialogs::PopupBuff; }, 5000) && Showroom::settle());
        EXPECT_EQ(textAt("tfItemName"), Buildings::titleOf(name));
        EXPECT_EQ(inDialog("ContainerItem").asSprite()->count(), 2) << "its picture";
        tapAndSettle(&inDialog("BtnCloseViolet"));
        EXPECT_EQ(stateOf(name), 1);
    }
}

TEST_F(Home, ALossSuggestsABuildingThatWouldHelpAndIsNotThereYet) {
    arriveHome({});
    for (const auto& [built, suggested] : {std::pair{HOUSE, "Garden"}, {GARDEN, "Gazebo"}, {GAZEBO, ""}}) {
        giveCraftItems({{built, 1}});
        LevelFollowUp::levelLose("move", 20);
        step(100);
        ASSERT_TRUE(Showroom::settle());
        EXPECT_EQ(open() ? textAt("tfBuildTitle") : "Build it: ", concat("Build it: ", suggested));
        dismissDialogs();
    }
}

TEST_F(Home, TheBridgeStandsFromTheBeginning) {
    arriveHome({}, 100, 150);
    EXPECT_FALSE(home().getBuildingByName(Buildings::BRIDGE));
    tapAndSettle(&kit::node("Bridge", &home()));
    EXPECT_FALSE(open());
    DialogManager::showDialog(Dialogs::PopupBuildMobile({.building = "50"}));
    step(100);
    ASSERT_TRUE(Showroom::settle());
    EXPECT_TRUE(inDialog("IconDone").visible());
    EXPECT_FALSE(inDialog("BtnBuild").visible());
}

TEST_F(Home, TheSignsAmongTheRocksComeALevelLater) {
    arriveHome({});
    for (const int level : {73, 74}) {
        visit(level);
        for (const char* section : {"Section1", "Section2"})
            EXPECT_EQ(kit::node(concat(section, "/BuildPlate_2"), &home()).visible(), level == 74);
    }
}

TEST_F(Home, ACoinShopThatCannotOpenIsNotAskedForAgainAndAgain) {
    arriveHome({}, 0);
    tapAndSettle(&signOf("Garden"));
    tapAndSettle(&inDialog("CraftItem_3/BtnBuy"));
    step(30'000);
    EXPECT_THAT(log->takeFaults(), testing::Contains(testing::HasSubstr("Prices Unavailable")).Times(1));
    ASSERT_EQ(open(), Dialogs::PopupBuildMobile);
    EXPECT_TRUE(kit::reachable(&inDialog("CraftItem_3/BtnBuy")));
}

TEST_F(Home, PurchasesTakeTurnsAndAHugeOneIsNotFree) {
    arriveHome({});
    CraftItemData& stones = *ShopListItems::getCraftItem(STONES);
    EXPECT_TRUE(BuildCraftController::buyItem(stones, 1, {}));
    EXPECT_TRUE(BuildCraftController::buyItem(stones, 2, {}));
    step(400);
    EXPECT_EQ(owned(STONES), 1);
    step(200);
    EXPECT_EQ(owned(STONES), 3);
    EXPECT_FALSE(BuildCraftController::buyItem(stones, 330'382'100, {})); // 13 of these are 2^32 + 4
}

TEST_F(Home, SignsAndTapsGoByTheLevelAndADragOpensNothing) {
    arriveHome({{HOUSE, 1}, {BENCHS, 2}}, 100, 18);
    EXPECT_EQ(stateOf("House"), 1);
    EXPECT_EQ(stateOf("Benchs"), -1);
    EXPECT_TRUE(signOf("Fence").visible());
    EXPECT_FALSE(signOf("Gazebo").visible());
    EXPECT_EQ(home().getBuildingByName("house"), home().mainHouse());
    EXPECT_EQ(home().getBuildPosition("house"), Point());

    tapAndSettle(&kit::node("Gazebo/BuildSite"));
    EXPECT_FALSE(open());
    const Point sign = kit::Spot(&signOf("Fence")).point;
    kit::drag(sign, sign + Point{0, 40});
    step(1500);
    EXPECT_FALSE(open());
    pinchOn(&signOf("Fence"));
    EXPECT_FALSE(open());
    building("Fence").setLockClick(true);
    tapAndSettle(&signOf("Fence"));
    EXPECT_FALSE(open());
    step(1000);
    tapAndSettle(&signOf("Fence"));
    EXPECT_EQ(open(), Dialogs::PopupBuildMobile);
}

TEST_F(Home, WithoutACatalogItIsScenery) {
    arriveOnLevel(3);
    EXPECT_TRUE(home().isLoad());
    EXPECT_FALSE(home().mainHouse());
    EXPECT_EQ(home().getHomeBounds(), Rect());
    EXPECT_FALSE(kit::node("Benchs").visible());
    EXPECT_FALSE(kit::node("House/State1").visible());
    EXPECT_FALSE(kit::node("House").touchable());
    EXPECT_FALSE(kit::node("BushsRocks2State1").visible());
    EXPECT_FALSE(HomeLocation::iconAssets());
}

TEST_F(Home, LeavesNoIconsBehind) {
    arriveHome({});
    EXPECT_TRUE(HomeLocation::iconAssets());
    Display::switchScreen(MIRELWORLD_SCREEN);
    ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    EXPECT_FALSE(HomeLocation::iconAssets());
}

TEST_F(Home, TheHomeButtonShowsTheHouseAlsoWhereItIsScenery) {
    arriveOnLevel(26);
    kit::tap("BtnHome");
    step(3000);
    const Rect house = kit::node("House", &home()).boundsIn(nullptr);
    EXPECT_LT((house.center() - Point{540, 960}).length(), 300);
    EXPECT_TRUE(kit::reachable(&kit::node("BtnPoint"))) << "the way back";
}

TEST_F(Home, OneThatCannotBeBuiltStillReportsReady) {
    arriveAt(1008);
    const auto lost = make<HomeLocation>(Value());
    int reports = 0;
    lost->on(IMapLocation::LOCATION_READY, lost, [&] { ++reports; });
    lost->load();
    EXPECT_EQ(reports, 0);
    step(100);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(log->takeFaults().size(), 1u);
    lost->dispose();
}

TEST_F(Home, TheFencesHammerTravelsEachTime) {
    arriveHome({});
    for (int time = 0; time < 2; ++time) {
        bool isDone = false;
        building("Fence").playBuildAnimation({[&] { isDone = true; }, nullptr});
        ASSERT_EQ(countIn<BuildHummerAnimation>(home()), 3);
        const Ref<DisplayObject> first = home().at(home().count() - 3);
        const Point second = home().at(home().count() - 2)->position();
        step(1150);
        EXPECT_EQ(first->position(), second);
        EXPECT_FALSE(isDone);
        EXPECT_TRUE(stepUntil([&] { return isDone; }, 1500));
        step(1000);
        EXPECT_EQ(countIn<BuildAnimation>(home()), 0);
    }
}

TEST_F(Home, LeavingStopsTheHammersAndKeepsTheBuilding) {
    arriveHome({{LOGS, 6}});
    BuildCraftController::buyBuilding(Buildings::entryOf("Fence"));
    step(400);
    Display::switchScreen(MIRELWORLD_SCREEN);
    step(6000);
    EXPECT_NE(open(), Dialogs::PopupBuff);
    EXPECT_EQ(owned(FENCE), 1);
    EXPECT_EQ(player().play_time_bonus, 5);
}

TEST_F(Home, TheTutorialsHouseIsBuiltOnceForWhatLogsThereAre) {
    arriveHome({{LOGS, 2}});
    const kit::Reports reports;
    std::vector<std::string> heard;
    const auto ear = make<Object>();
    for (const char* type : {GameEvent::TUTORIAL_MAIN_HOUSE_CLICK, GameEvent::TUTORIAL_BUFF_READY,
                             GameEvent::TUTORIAL_BUFF_CLOSE, GameEvent::TUTORIAL_MAIN_HOUSE_CLICK2})
        displayDispatcher().on(type, ear, [&heard, type] { heard.emplace_back(type); });
    tutorialState().onScreen = tutorialState().isMapTutorial = true;
    const int life = player().life();

    kit::tap(&signOf("House"));
    step(1200);
    kit::tap(&signOf("House"));
    EXPECT_EQ(owned(LOGS), 0);
    EXPECT_EQ(player().life(), life + 1);
    ASSERT_TRUE(stepUntil([] { return open() == Dialogs::PopupBuff; }, 4000) && Showroom::settle());
    EXPECT_EQ(stateOf("House"), 1);
    EXPECT_FALSE(kit::reachable(&inDialog("BtnCloseViolet")));
    tapAndSettle(&inDialog("BtnNext"));

    tapAndSettle(&building("House").building());
    EXPECT_EQ(textAt("tfBuildName"), "Benches");
    EXPECT_FALSE(kit::reachable(&inDialog("CraftItem_1/BtnBuy")));
    EXPECT_EQ(heard, (std::vector<std::string>{"tutorialMainHouseClick", "tutorialBuffReady", "tutorialBuffClose",
                                               "tutorialMainHouseClick2"}));
    EXPECT_THAT(reports.events("custom", {"type", "add", "add2", "add3"}),
                testing::Contains("uni res_spend 3 7").Times(1));
}

TEST_F(Home, TheCarouselStepsBySwipesAndTaps) {
    arriveHome({});
    tapAndSettle(&signOf("House"));
    const auto swipe = [](double way) {
        const Point from = kit::Spot(&inDialog("PanelBuild/ContainerItems")).point;
        kit::press(from);
        kit::moveTo(from + Point{way, 0});
        kit::release();
        step(600);
        return textAt("tfBuildName");
    };
    EXPECT_EQ(swipe(30), "House");
    EXPECT_EQ(swipe(-29), "House");
    EXPECT_EQ(swipe(-30), "Benches");
    const Point garden = kit::Spot(&inDialog("CellGarden")).point;
    kit::drag(garden, garden - Point{60, 0}, 0.5);
    step(600);
    EXPECT_EQ(textAt("tfBuildName"), "Benches") << "too slow for a swipe, and no tap";
    kit::tap(&inDialog("CellGarden"));
    step(600);
    EXPECT_EQ(textAt("tfBuildName"), "Garden");
    for (int times = 0; times < 15; ++times)
        swipe(-60);
    EXPECT_EQ(textAt("BuildLockInfo/tfLocked"), "Opens at level 150");
    EXPECT_FALSE(inDialog("CraftItem_1").visible());
    EXPECT_FALSE(inDialog("BtnBuild").visible());
}

TEST_F(Home, TheMagnifierAndThePictureLeadToTheMineOfAResourceThatHasOne) {
    arriveHome({});
    for (const char* part : {"IconZoom", "Resources"}) {
        SCOPED_TRACE(part);
        map().goToBuild("Garden", true);
        tapAndSettle(&signOf("Garden"));
        tapAndSettle(&inDialog(concat("CraftItem_3/", part)));
        ASSERT_EQ(open(), Dialogs::PopupBuildMobile);
        tapAndSettle(&inDialog(concat("CraftItem_1/", part)));
        EXPECT_FALSE(open());
        step(2000);
        ASSERT_TRUE(map().getMineByID(MINE));
        EXPECT_TRUE((Rect{0, 0, 1080, 1920}).contains(kit::Spot(map().getMineByID(MINE).sprite()).point));
    }
}

TEST_F(Home, TheHintComesLateAndKeepsItsFirstBuilding) {
    arriveHome({{LOGS, 2}, {BARK, 2}});
    const Value needs = Buildings::entryOf("Benchs")["need"];
    BuildHintManager::show(540, 900, "Benchs", 0, needs);
    step(500);
    BuildHintManager::hide();
    step(500);
    EXPECT_FALSE(kit::findNode("BuildHintBg"));

    BuildHintManager::show(540, 900, "Benchs", 0, needs);
    BuildHintManager::show(100, 900, "House", 0, {});
    step(900);
    DisplayObject* hint = kit::node("BuildHintBg").parent();
    EXPECT_EQ(hint->alpha(), 1);
    EXPECT_EQ(kit::node<TextField>("tfCount1", hint).text(), "2/4");
    EXPECT_TRUE(kit::node("IconCheck2", hint).visible());
    EXPECT_FALSE(kit::node("IconCheck3", hint).visible());
    EXPECT_NEAR(kit::Spot(&kit::node("ContainerIconCraft1", hint)).point.x +
                    kit::Spot(&kit::node("ContainerIconCraft2", hint)).point.x,
                2 * 540, 1);
}

} // namespace
} // namespace game
