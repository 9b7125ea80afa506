#include "HomeTest.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "kit/Outside.h"
#include "kit/Reports.h"
#include "mines/build/BuildCarousel.h"
#include "mines/build/BuildCraftController.h"
#include "mines/build/sets/CraftItemRenderer.h"
#include "mines/build/sets/SetsItemRenderer.h"
#include "mines/home/Buildings.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Market.h"
#include "state/CurrentNetwork.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using namespace Showroom;
using testing::ElementsAre;

class BuildDialogs : public kit::DialogTest {
protected:
    BuildDialogs() {
        openMines();
        changeUser({{"level", 26}});
    }

    static void useItems(const Value& items) {
        CraftResources::init(items, Value::object(), Value::object());
        ShopListItems::initCraftItemsList(valuesById(items));
    }
    static Value need(int id, int count) { return Value::object({{"id", id}, {"count", count}}); }
};

TEST_F(BuildDialogs, TheCarouselSortsByLevelAndSharesOutItsDots) {
    const Value items = craftItems();
    items["40"].set("level", 12);
    items["43"].set("name", "Well");
    items["44"].set("level", 241);
    useItems(items);
    std::vector<std::string> names;
    for (const Value& entry : BuildCarousel::buildings())
        if (entry["level"].toInt() <= 40)
            names.push_back(entry["name"].toText());
    EXPECT_THAT(names, ElementsAre("Benchs", "House", "Garden", "Sunclock"));

    for (const std::string pages : {"01", "0001112233"})
        for (int index = 0; index < std::ssize(pages); ++index)
            EXPECT_EQ(BuildCarousel::pageOf(index, std::ssize(pages)), pages[index] - '0') << pages << " " << index;
}

TEST_F(BuildDialogs, AFailedPurchaseCanBeTriedAgain) {
    show(Dialogs::PopupBuildMobile({.building = "43"}));
    const Value save = Saves::load("", false);
    save["user"].set("coins", 0); // the model still has them
    Saves::save(save);
    click("CraftItem_1.BtnBuy");
    step(1000);
    takeErrors();
    EXPECT_EQ(UserCraftItems::getCountById(LOGS), 0);

    changeUser({{"coins", 30}});
    click("CraftItem_1.BtnBuy");
    step(1000);
    EXPECT_EQ(UserCraftItems::getCountById(LOGS), 6);
    EXPECT_TRUE(canTouch("BtnBuild"));
}

TEST_F(BuildDialogs, AFourthNeedGetsACellWhenOneIsMet) {
    Value items = craftItems();
    items.set("10", Value::object({{"id", "10"}, {"name", "logs"}, {"type", "resource"}, {"price", 1}}));
    items["42"]["need"].push(need(10, 7));
    useItems(items);
    giveCraftItems({{LOGS, -2}});
    show(Dialogs::PopupBuildMobile({.building = "42"}));
    for (const char* first : {"0/2", "0/3", "0/2", "0/7"}) {
        EXPECT_FALSE(isSeen("BtnBuild"));
        EXPECT_EQ(text("CraftItem_1.tfCountItem"), first);
        click("CraftItem_1.BtnBuy");
        step(1000);
    }
    EXPECT_TRUE(isSeen("BtnBuild"));
}

TEST_F(BuildDialogs, TheOfferLoadsItsOwnPictureAndLeadsToItsBuilding) {
    show(Dialogs::PopupBuildingOffer({.building = Buildings::entryOf("Fence"), .level = 12}));
    step(500);
    EXPECT_EQ(text("tfBubble"), "Next time this will help you: Fence!");
    EXPECT_EQ(nodeAt("ContainerBuildImage").asSprite()->count(), 2);
    click("ButtonBuildLong");
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupBuildMobile);
    EXPECT_EQ(text("tfBuildName"), "Fence");
}

TEST_F(BuildDialogs, WithoutAHomeNothingIsCelebratedAndTheQueueGoesOn) {
    BuildCraftController::showFinished(Buildings::entryOf("Fence"));
    DialogManager::showDialog(Dialogs::PopupCraftWindow);
    step(1000);
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupCraftWindow);
    takeErrors();
}

TEST_F(BuildDialogs, TheStoreroomLeadsToTheSetsAndSellsByThrees) {
    changeUser({{"coins", 29}});
    priceCoinPacks();
    show(Dialogs::PopupBuildWindow({buildingSet()}));
    click("BtnBackShop");
    settle();
    EXPECT_EQ(text("tfTitle"), "Buildings");
    EXPECT_EQ(text("tfName"), "The Witch's Garden");
    click("Btn1Green3V");
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupBuildWindow);
    click("BtnBackShop");
    settle();

    click("ContainerButton3");
    step(300); // or its double tap would buy
    const auto buyBark = [] {
        Sprite* page = nodeAt("Btn1GreenV").parent()->parent();
        ASSERT_TRUE(tap(kit::node("Btn1GreenV", page->at(0))));
        step(1000);
        settle();
    };
    buyBark();
    EXPECT_EQ(UserCraftItems::getCountById(BARK), 3);
    EXPECT_EQ(text("PnaelCoinsPopup.tfCount"), "14");
    buyBark();
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyCoins);
    pressBack();
    settle();
    EXPECT_EQ(text("tfTitle"), "Storeroom");
}

TEST_F(BuildDialogs, ARowForOneResourceSellsItThroughItsWindow) {
    changeUser({{"coins", 29}});
    show(Dialogs::PopupCraftWindow);
    const auto row = make<CraftItemRenderer>();
    row->setData(Ref(ShopListItems::getCraftItem(BARK)));
    DialogManager::currentDialog()->add(row);
    ASSERT_TRUE(tap(kit::node("Btn1Green4V", row)));
    step(1000);
    EXPECT_EQ(UserCraftItems::getCountById(BARK), 3);
    EXPECT_EQ(text("PnaelCoinsPopup.tfCount"), "14");
}

TEST_F(BuildDialogs, WithoutANetworkASetIsBuiltOnTheDevice) {
    giveCraftItems({{HOUSE, 1}, {LOGS, 4}, {BARK, 2}});
    show(Dialogs::PopupBuildWindow({buildingSet()}));
    click("Item41/Btn1Green3");
    step(1000);
    EXPECT_EQ(UserCraftItems::getCountById(BENCHS), 1);
    EXPECT_EQ(UserCraftItems::getCountById(LOGS), 0);
    EXPECT_TRUE(isSeen("Item41/Btn1Green3/IconCheckCraft"));
}

TEST_F(BuildDialogs, ASetWaitsForTheOneThatItDependsOn) {
    const SetData first(buildingSet());
    SetData second = first;
    second.id = "2";
    second.dependsOn = 1;
    second.items = {{"45", 1}};
    const auto state = [&](const SetData& set) { return SetsItem::stateOf(set, {first, second}); };
    EXPECT_EQ(state(first), SetsItem::STATE_BUILD);
    EXPECT_EQ(state(second), SetsItem::STATE_INACTIVE);
    giveCraftItems({{HOUSE, 1}, {BENCHS, 1}, {GARDEN, 1}, {FENCE, 1}, {GAZEBO, 1}});
    EXPECT_EQ(state(first), SetsItem::STATE_BUILDED);
    EXPECT_EQ(state(second), SetsItem::STATE_BUILD);
}

/// The whole program, logged in to Facebook.
class HomeOnFacebook : public HomeTest {
protected:
    void logInWith(const std::map<int, int>& items, int coins) {
        kit::scriptServices(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                "social.graph": [{"ok": {"object": {"id": "77"}}}]})");
        arriveAt(1008);
        facebook = kit::FakeNetwork::install("77");
        servers.settings().items = craftItems();
        MobileNetworkingManager::connectToSocialWeb();
        step(8000);
        ASSERT_TRUE(CurrentNetwork::isFb());
        dismissDialogs();
        openMines();
        giveCraftItems(items);
        changeUser({{"coins", coins}});
    }

    Ref<kit::FakeNetwork> facebook;
};

TEST_F(HomeOnFacebook, TheServerBuildsASetInItsOrderAndAFailureFreesTheButton) {
    logInWith({{HOUSE, 1}, {LOGS, 6}, {BARK, 5}, {STONES, 2}}, 29);
    ASSERT_TRUE(show(Dialogs::PopupBuildWindow({buildingSet()})));
    const auto order = [](int id) {
        kit::tap(&inDialog(concat("Item", id, "/Btn1Green3")));
        step(3000);
        return owned(id);
    };
    EXPECT_EQ(order(GARDEN), 0);
    servers.fail(kit::Service::GameServer, kit::Fault::Down, {.name = "buy_item"});
    EXPECT_EQ(order(BENCHS), 0);
    servers.mendAll();
    step(30'000);
    EXPECT_EQ(order(BENCHS), 1);
    EXPECT_EQ(owned(LOGS), 2);

    priceCoinPacks();
    EXPECT_EQ(order(GARDEN), 0) << "19 coins are one too few";
    ASSERT_EQ(open(), Dialogs::PopupBuyCoins);
    changeUser({{"coins", 20}});
    DialogManager::hideCurrentDialogs();
    step(1000);
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(order(GARDEN), 1);
    EXPECT_EQ(player().coins(), 0);
    EXPECT_EQ(player().play_move_bonus, 1);
    EXPECT_EQ(owned(HOUSE), 1);
    log->takeFaults();
}

TEST_F(HomeOnFacebook, WhileTheServerBuildsNothingIsBoughtAndWhatArrivesStays) {
    logInWith({{HOUSE, 1}, {BENCHS, 1}, {LOGS, 2}, {BARK, 3}, {STONES, 2}}, 100);
    servers.setLatency(3000);
    ASSERT_TRUE(show(Dialogs::PopupBuildWindow({buildingSet()})));
    kit::tap(&inDialog(concat("Item", GARDEN, "/Btn1Green3")));
    EXPECT_FALSE(kit::reachable(&inDialog("BtnBackShop")));
    Connection::sendAddCoins(5); // as a letter brings them
    step(12'000);
    EXPECT_EQ(owned(GARDEN), 1);
    EXPECT_EQ(player().coins(), 100 - 20 + 5);
    EXPECT_TRUE(kit::reachable(&inDialog("BtnBackShop")));
}

TEST_F(HomeOnFacebook, ShowsTheBuildingsOfWhoIsLoggedIn) {
    logInWith({{FENCE, 1}, {LOGS, 1}}, 0);
    visit(26);
    EXPECT_EQ(stateOf("Fence"), 1);
    EXPECT_TRUE(signOf("Gazebo").visible());

    const auto rewind = [](const std::string& network, int building) {
        Value save = Saves::load(network, false);
        save["user"].set("level", 18);
        save.set("resources", Value::list({Value::object({{"id", building}, {"count", 1}})}));
        Saves::save(save, network);
    };
    rewind(CurrentNetwork::NO, GARDEN);
    MobileNetworkingManager::connectToSocialWeb(); // logs out
    step(8000);
    ASSERT_FALSE(CurrentNetwork::isFb());
    EXPECT_EQ(stateOf("Garden"), 1);
    EXPECT_EQ(stateOf("Fence"), 0);
    EXPECT_TRUE(signOf("Fence").visible());
    EXPECT_FALSE(signOf("Gazebo").visible());

    rewind(CurrentNetwork::FBMOBILE, HOUSE); // the server knows of more levels
    MobileNetworkingManager::connectToSocialWeb();
    step(8000);
    ASSERT_TRUE(CurrentNetwork::isFb());
    EXPECT_EQ(stateOf("House"), 1);
    EXPECT_EQ(stateOf("Garden"), 0);
    EXPECT_TRUE(signOf("Gazebo").visible());
}

TEST_F(HomeOnFacebook, AFinishedBuildingIsPostedWithItsPicture) {
    logInWith({}, 0);
    visit(26);
    kit::tap({1, 960});
    step(3000);
    dismissDialogs();
    const kit::Reports reports;
    ASSERT_TRUE(show(Dialogs::PopupBuff({.name = "Gazebo"})));
    tapAndSettle(&inDialog("BtnTell"));
    EXPECT_THAT(facebook->posts, ElementsAre("og_post_imgbuild_complete_3"));
    EXPECT_THAT(facebook->wallTitles, ElementsAre("New in my garden: Gazebo"));
    EXPECT_FALSE(open());
    EXPECT_THAT(reports.posts(), ElementsAre(testing::StartsWith(concat("popup_buff ", player().mirel_level()))));
}

} // namespace
} // namespace game
