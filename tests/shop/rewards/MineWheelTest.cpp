#include "Customer.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "kit/FakeNetwork.h"
#include "player/catalog/CraftResources.h"
#include "player/model/UserCraftItems.h"
#include "server/Connection.h"
#include "server/WheelOfFortune.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Mines.h"
#include "social/friends/FriendsLock.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/mine/MineController.h"
#include "widgets/mine/MineWheelFace.h"

namespace game {
namespace {

using Showroom::BARK;
using Showroom::LOGS;
using Showroom::MINE;
using Showroom::MINE_SPIN_PRICE;
using testing::ElementsAre;

constexpr const char* FREE = "BtnSpinFree";
constexpr const char* PAID = "Button4Green";
constexpr const char* FRIEND = "BtnSpinFriend";
constexpr const char* TAKE_PRIZE = "ButtonGrabShare";
constexpr double MINE_SPIN_MS = 7200;
constexpr double COLLECT_MS = 2700;

class MineWheel : public Customer {
protected:
    MineWheel() {
        playAsNewCustomer();
        Showroom::openMines();
    }

    void afterLaunch() override {
        services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
            "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
        facebook = kit::FakeNetwork::install("77", {}, {kit::person("5"), kit::person("6")});
    }
    static void openWheel() {
        MineController::showWheel(MINE);
        ASSERT_TRUE(Showroom::settle() && DialogManager::isVisible(Dialogs::PopupWheel2));
    }
    static void spin(const char* button) {
        doubleClick(button);
        step(MINE_SPIN_MS);
    }
    static void take() {
        click(TAKE_PRIZE);
        step(COLLECT_MS);
    }

    static std::map<int, int> stock() {
        return {{LOGS, UserCraftItems::getCountById(LOGS)}, {BARK, UserCraftItems::getCountById(BARK)}};
    }
    static int total() { return stock()[LOGS] + stock()[BARK]; }
    /// From 0.
    static int sectorUnderPointer() {
        const Point pointer = kit::Spot(&nodeAt("WheelPointer")).point;
        for (int sector = 0; sector < 8; ++sector) {
            const Point place = kit::Spot(&nodeAt(concat("WheelItem", sector + 1, "/resIcon"))).point;
            if (std::abs(place.x - pointer.x) < 5 && place.y - pointer.y < 300)
                return sector;
        }
        throw Error("The wheel stands between two sectors");
    }
    static int prizesShown() {
        return nodeAt("tfItem1").visible() + nodeAt("tfItem2").visible() + nodeAt("tfItem3").visible();
    }

    Weak<kit::FakeNetwork> facebook;
};

TEST_F(MineWheel, TheTutorialsRollWaitsForNoCooldown) {
    CraftResources::getMineData(std::to_string(MINE))->setTimeLeftToRestore(Showroom::MINE_COOLDOWN);
    open(Dialogs::PopupWheel2({.id = MINE, .rollData = parseJson(R"({"wonResources": {"7": 3}, "winSector": 1})")}));
    EXPECT_TRUE(canTouch("BtnSpinFree"));
}

TEST_F(MineWheel, NeverCallsASpinFreeThatTheSaveWouldCharge) {
    Showroom::winMine(5);
    WheelOfFortune::updateMineLastRolled(std::to_string(MINE)); // in an earlier run
    openWheel();
    EXPECT_FALSE(canTouch(FREE));
    EXPECT_TRUE(canTouch(PAID));
}

TEST_F(MineWheel, StopsOnTheSectorsThatItGivesAndMoreForMoreStars) {
    MineController::showWheel(MINE);
    EXPECT_FALSE(DialogManager::isDialogs());

    for (const auto& [stars, sectors] : {std::pair(9, 1), {10, 2}, {14, 2}, {15, 3}}) {
        SCOPED_TRACE(stars);
        Showroom::changeSave([](Value save) { save.set("levels", Value::list())["user"].set("coins", 200); });
        Showroom::winMine(stars);
        openWheel();
        const bool isFree = canTouch(FREE);
        EXPECT_EQ(isFree, stars == 9);
        for (int round = 0; round < 4; ++round) {
            std::map<int, int> expected = stock();
            spin(isFree && round == 0 ? FREE : PAID);
            for (int n = 0; n < sectors; ++n)
                ++expected[CraftResources::getMineResources(MINE)[(sectorUnderPointer() + n) % 8].id];
            EXPECT_EQ(stock(), expected);
            EXPECT_EQ(prizesShown(), sectors);
            take();
        }
        EXPECT_EQ(player().coins(), 200 - (4 - isFree) * MINE_SPIN_PRICE);
        closeDialogs();
    }
}

TEST_F(MineWheel, CountsDownToTheNextFreeSpinButNotUnderOneThatTurns) {
    Showroom::winMine(5);
    openWheel();
    spin(FREE);
    take();
    EXPECT_THAT(text("PanelTimeWheel/txt"), testing::StartsWith("0:14:5"));
    int writes = 0;
    Log::setInfoLog([&](Printables line) { writes += joined(line).find("Write Save") != std::string::npos; });
    step(3000);
    Log::setInfoLog({});
    EXPECT_EQ(writes, 0) << "a countdown only reads";
    step(CraftResources::getMineData(MINE)->getTimeLeftToRestore() * 1000 - 3000);
    click(PAID);
    step(5000);
    pressBack();
    EXPECT_FALSE(canTouch(FREE) || canTouch(PAID) || canTouch("BtnCloseViolet"));
    step(MINE_SPIN_MS);
    take();
    spin(FREE);
    EXPECT_EQ(player().coins(), START_COINS - MINE_SPIN_PRICE);
    EXPECT_EQ(total(), 3);

    // The resources float on over the map.
    click(TAKE_PRIZE);
    click("BtnCloseViolet");
    step(1500);
    EXPECT_TRUE(kit::findNode("CollectedResources") && !DialogManager::isDialogs());
    step(1500);
    EXPECT_FALSE(kit::findNode("CollectedResources") || DialogManager::isDialogs());
}

TEST_F(MineWheel, KeepsPrizeAndWaitThroughAKillInTheSpin) {
    Showroom::winMine(10);
    openWheel();
    for (const char* button : {FREE, PAID}) {
        click(button);
        killAndPlayAgain();
        Showroom::openMines();
        openWheel();
        EXPECT_FALSE(canTouch(FREE));
    }
    EXPECT_EQ(total(), 4);
    EXPECT_EQ(player().coins(), START_COINS - MINE_SPIN_PRICE);
}

TEST_F(MineWheel, SendsAPlayerWithoutCoinsToTheShopOnce) {
    Showroom::winMine(5);
    Showroom::changeUser({{"coins", 10}});
    openWheel();
    spin(FREE);
    take();

    click(PAID);
    step(3000);
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupBuyCoins));
    pressBack();
    step(3000);
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupWheel2));

    click(PAID);
    step(3000);
    Connection::sendAddCoins(25);
    step(3000 + MINE_SPIN_MS);
    EXPECT_TRUE(canTouch(TAKE_PRIZE));
    EXPECT_EQ(player().coins(), 5);
    EXPECT_EQ(total(), 2);
}

TEST_F(MineWheel, SpinsOnceMoreForAFriendAndKeepsThePrizeWhenThatFails) {
    Showroom::winMine(5);
    MobileNetworkingManager::connectToSocialWeb();
    step(5000);
    openWheel();
    spin(FREE);
    using Outcome = kit::FakeNetwork::RequestOutcome;
    for (const Outcome outcome : {Outcome::Cancelled, Outcome::Fails}) {
        facebook->requestOutcome = outcome;
        spin(FRIEND);
        ASSERT_TRUE(canTouch(TAKE_PRIZE) && canTouch(FRIEND));
    }
    facebook->requestOutcome = Outcome::Sent;
    spin(FRIEND); // the server declines
    EXPECT_FALSE(canTouch(FRIEND));
    for (const kit::Servers::Call& call : servers.calls(kit::Service::GameServer))
        EXPECT_EQ(call.fields["mine_items"].size(), call.name == "wheel_mine_friend_rolled");
    take();
    EXPECT_THAT(facebook->posts, ElementsAre("mine_a_resource"));
    closeDialogs();

    step(Showroom::MINE_COOLDOWN * 1000);
    closeDialogs(); // an idle player is asked to invite friends
    servers.backend().gameServer.on("wheel_mine_friend_rolled", [](backend::Command& command) {
        command.reply = parseJson(R"({"rolled": {"is_rolled": true, "mine_id": 1, "mine_items": {"3": 1},
                                                 "wheel_position": 6, "msecs_before_next_roll": 800}})");
    });
    openWheel();
    spin(FREE);
    spin(FRIEND);
    EXPECT_EQ(sectorUnderPointer(), 5);
    EXPECT_EQ(FriendsLock::instance().countOfLockedById(Connection::ROLL_BY_FRIEND), 2);
    click("CheckBox");
    take();
    EXPECT_EQ(facebook->posts.size(), 1u);
    EXPECT_TRUE(canTouch(PAID));
}

TEST_F(MineWheel, PlaysTheTutorialsRollAndLeavesByItself) {
    std::vector<std::string> heard;
    for (const char* event :
         {GameEvent::TUTORIAL_WHEEL_READY, GameEvent::TUTORIAL_START_FREE_BTN, GameEvent::TUTORIAL_WHEEL_ROLL_END})
        displayDispatcher().on(event, nullptr, [&heard, event] { heard.emplace_back(event); });
    tutorialState().isMapTutorial = tutorialState().onScreen = true;
    open(Dialogs::PopupWheel2({MINE, 15, parseJson(R"({"wonResources": {"7": 3}, "winSector": 1})")}));
    EXPECT_FALSE(canTouch("BtnCloseViolet"));

    ASSERT_TRUE(Showroom::tap(*DialogManager::find<MineWheelFace>()->getSpinWheelButton()));
    tutorialState().onScreen = false;
    step(MINE_SPIN_MS);
    EXPECT_EQ(sectorUnderPointer(), 0);
    EXPECT_EQ(prizesShown(), 3);
    step(2000);
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_THAT(heard, ElementsAre("tutorialWheelReady", "tutorialStartFreeBtn", "tutorialWheelRollEnd"));
    EXPECT_EQ(total(), 0);
    expectNothingLocked();
}

} // namespace
} // namespace game
