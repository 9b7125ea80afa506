#include "Customer.h"
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "device/VideoOfferManager.h"
#include "engine/io/Files.h"
#include "player/catalog/Catalogs.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/Prompts.h"
#include "shop/rewards/PaidSpins.h"
#include "state/CurrentNetwork.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <map>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* BUY = "Button3Green";
constexpr const char* TAKE = "ButtonGrabBig";
constexpr const char* VIDEO = "BtnSpinVideo";
constexpr double SPIN_MS = 7000;

class Wheel : public Customer {
protected:
    Wheel() {
        playAsNewCustomer();
        RatePrompt::markAnswered();
        _had = belongings();
    }

    static Value config() { return TesselAssets::instance().getConfig("wheel_of_fortune_fb"); }
    /// Every draw gives the prize of that index.
    static void rig(int index) {
        const Value table = Value::object({{"1000000", Value::object().set(std::to_string(index), 1)}});
        config().set("chances", table).set("chances_first_5_payed_rolls", table).set("roll_5_prize", index);
    }
    static void offerVideo(const char* outcome) {
        script("video.available", R"({"ok": true})");
        script("video.show", outcome);
        VideoOfferManager::registerProvider({VideoProvider::VUNGLE});
    }
    void buySpin() {
        open(Dialogs::PopupWheel);
        willSell("wheel");
        doubleClick(BUY);
        step(SPIN_MS);
    }

    /// The picture in the sector that is nearest to the pointer, which must stand right above it.
    static std::string underPointer() {
        const Point pointer = kit::Spot(&nodeAt("WheelPointer")).point;
        for (int n = 1; n <= 8; ++n) {
            DisplayObject& icon = *nodeAt(concat("WheelItem", n, "/ContainerImage")).asSprite()->children().back();
            const Point place = kit::Spot(&icon).point;
            if (std::abs(place.x - pointer.x) < 5 && place.y - pointer.y < 300)
                return icon.name();
        }
        return "nothing";
    }
    /// What the player has got since the last call, named by its picture on the wheel.
    std::vector<std::string> takeGains() {
        step(500);
        const std::map<std::string, int> had = std::exchange(_had, belongings());
        std::vector<std::string> gains;
        for (const auto& [name, count] : _had) {
            const int more = count - had.at(name);
            if (name != "coins")
                gains.insert(gains.end(), more, name);
            else if (more != 0)
                gains.push_back(more == 100     ? "ImageCoins4"
                                : more == 500   ? "ImageCoins5"
                                : more == 10000 ? "ImageCoins6"
                                                : "?");
        }
        return gains;
    }

private:
    static std::map<std::string, int> belongings() {
        UserBooster* vip = UserBoosters::getVIP();
        return {{"coins", player().coins()},
                {"booster_fire", UserBoosters::getCountById(17)},
                {"booster_tornado", UserBoosters::getCountById(18)},
                {"booster_frost", UserBoosters::getCountById(19)},
                {"booster_lightning", UserBoosters::getCountById(20)},
                {"icon_vip", vip ? (vip->timeLeftSec() + 86'400) / 2'592'000 : 0}};
    }

    std::map<std::string, int> _had;
};

TEST_F(Wheel, StopsOnThePrizeThatItGives) {
    open(Dialogs::PopupWheel);
    EXPECT_EQ(text("Button3Green/tfCount") + text("Button3Green/tfCurr"), "1.49EUR");
    for (int index = 0; index < 8; ++index) {
        const std::string prize = valuesById(config()["prizes"])[index]["image"].toText();
        SCOPED_TRACE(prize);
        rig(index);
        buySpin();
        EXPECT_EQ(underPointer(), prize);
        EXPECT_THAT(takeGains(), IsEmpty());
        index % 2 ? closeDialogs() : doubleClick(TAKE);
        EXPECT_THAT(takeGains(), ElementsAre(prize));
        EXPECT_EQ(purchasesAsked(), index + 1);
    }
}

TEST_F(Wheel, GivesThePlayersOtherDevicesNothingForTheSameMoney) {
    buySpin();
    doubleClick(TAKE);
    step(500);
    const Value kept = servers.saveOf("kelto_id=" + Saves::load("", false)["kelto_id"].toText());
    EXPECT_EQ(kept["wheel_bought"], 0);
    EXPECT_FALSE(kept.has("wheel_prize"));
}

TEST_F(Wheel, TurnsForwardAndCannotBeLeftMeanwhile) {
    open(Dialogs::PopupWheel);
    willSell("wheel");
    click(BUY);
    double turned = 0;
    for (double last = nodeAt("WheelOfFortune").rotation(); screenState().turnWheel;) {
        EXPECT_FALSE(canTouch("BtnCloseViolet"));
        pressBack();
        const double now = nodeAt("WheelOfFortune").rotation();
        const double advance = std::remainder(now - std::exchange(last, now), 2 * PI);
        ASSERT_GE(advance, 0);
        turned += advance * 180 / PI;
    }
    EXPECT_THAT(turned, testing::AllOf(testing::Ge(315), testing::Le(991)));
    closeDialogs();
    EXPECT_EQ(takeGains().size(), 1u);
}

TEST_F(Wheel, StaysForACancelAndClosesForARefusal) {
    open(Dialogs::PopupWheel);
    script("billing.purchase", R"({"after": 100, "fail": "Cancel"})");
    click(BUY);
    step(1000);
    EXPECT_TRUE(canTouch(BUY) && canTouch("BtnCloseViolet"));
    expectNothingLocked();

    script("billing.purchase", R"({"after": 100, "fail": "Declined"})");
    click(BUY);
    step(2000);
    EXPECT_FALSE(DialogManager::isDialogs() || PaidSpins::isBought());
    expectNothingLocked();
    EXPECT_THAT(takeGains(), IsEmpty());
}

TEST_F(Wheel, ComesBackToSpinForAYesAfterTheTimeOut) {
    // While the dialog slides out, and long after it has gone.
    for (const int afterMs : {20'100, 30'000}) {
        open(Dialogs::PopupWheel);
        willSell("wheel", afterMs);
        click(BUY);
        step(20'050);
        EXPECT_TRUE(DialogManager::currentDialog()->disposing());
        step(20'000);
        ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupWheel)) << afterMs;
        const std::string prize = underPointer();
        closeDialogs();
        EXPECT_THAT(takeGains(), ElementsAre(prize));
    }
}

TEST_F(Wheel, GivesOnePrizeWheneverTheProcessIsKilled) {
    servers.setLatency(20);
    // In the store, in the verification, in the spin, before the prize and, below 0, that long after Take.
    for (const int killAtMs : {40, 110, 130, 150, 170, 200, 3000, 6200, 7000, -1, -100}) {
        SCOPED_TRACE(killAtMs);
        open(Dialogs::PopupWheel);
        willSell("wheel");
        click(BUY);
        if (killAtMs < 0) {
            step(SPIN_MS);
            click(TAKE);
        }
        step(std::abs(killAtMs));
        const std::optional<PaidSpins::Win> drawn = PaidSpins::win();

        killAndPlayAgain();
        open(Dialogs::PopupWheel);
        step(SPIN_MS);
        EXPECT_EQ(canTouch(TAKE), killAtMs > 0);
        EXPECT_TRUE(!drawn || underPointer() == drawn->prize.image);
        closeDialogs();
        EXPECT_EQ(takeGains().size(), 1u);
    }
}

TEST_F(Wheel, KeepsAPrizeThatAFullDiskHasNotTakenIntoTheSave) {
    constexpr int ROOM = 50'000; // enough for the settings
    Saves::save(Value::object({{"notes", std::string(ROOM, 'x')}}));
    rig(0);
    buySpin();
    files().setFreeBytes(ROOM);
    click(TAKE);
    EXPECT_FALSE(PaidSpins::win());

    killAndPlayAgain();
    EXPECT_TRUE(DialogManager::isVisible(Dialogs::PopupWheel)) << "nobody looks for a prize behind a button";
    closeDialogs();
    EXPECT_THAT(takeGains(), ElementsAre("booster_fire"));
}

TEST_F(Wheel, SpinsOnceForEachOfSeveralThatArriveTogether) {
    rig(0);
    for (int late = 0; late < 2; ++late)
        ASSERT_TRUE(Connection::addPurchasedItem("wheel"));
    open(Dialogs::PopupWheel);
    step(SPIN_MS);
    ASSERT_TRUE(Connection::addPurchasedItem("wheel"));
    for (int spin = 0; spin < 3; ++spin) {
        step(SPIN_MS);
        click(TAKE);
    }
    EXPECT_EQ(takeGains().size(), 3u);
    EXPECT_TRUE(canTouch(BUY));
}

TEST_F(Wheel, ALateSpinWaitsForTheEndOfALevelAndOfALogin) {
    const auto buyLate = [] {
        ASSERT_TRUE(Connection::addPurchasedItem("wheel"));
        step(1000);
        EXPECT_FALSE(DialogManager::isPending(Dialogs::PopupWheel));
    };
    Display::startLevel(1005);
    step(5000);
    buyLate();
    Display::leaveLevel();
    step(SPIN_MS + 2000);
    closeDialogs();
    EXPECT_EQ(takeGains().size(), 1u);

    script("social.supported", R"({"ok": true})");
    script("social.login", R"({"after": 5000, "fail": "Cancel"})");
    MobileNetworkingManager::connectToSocialWeb();
    buyLate();
    step(5000 + SPIN_MS + 2000);
    closeDialogs();
    EXPECT_EQ(takeGains().size(), 1u);
}

TEST_F(Wheel, KeepsASpinWhoseDrawNamesNoSector) {
    rig(0);
    Value others = config()["prizes"].copy();
    others.remove("0");
    open(Dialogs::PopupWheel({Value::object({{"prizes", others}})}));
    willSell("wheel");
    click(BUY);
    step(SPIN_MS);
    EXPECT_FALSE(DialogManager::isDialogs());
    expectNothingLocked();

    open(Dialogs::PopupWheel);
    step(SPIN_MS);
    closeDialogs();
    EXPECT_THAT(takeGains(), ElementsAre("booster_fire"));
}

TEST_F(Wheel, SellsNothingTwiceAndTakesNothingAwayWhenADrawFails) {
    const auto configure = [](const Value& tables) {
        TesselAssets::instance().getAssets().addObject("wheel_of_fortune_fb", tables);
    };
    const Value tables = config();
    rig(0);
    offerVideo(R"({"after": 500, "ok": true})");
    open(Dialogs::PopupWheel);
    willSell("wheel");
    configure(Value::list());
    click(BUY);
    step(SPIN_MS);
    expectNothingLocked();
    configure(tables);
    click(BUY);
    step(SPIN_MS);
    EXPECT_EQ(purchasesAsked(), 1);

    configure(Value::list());
    click(VIDEO);
    step(SPIN_MS);
    configure(tables);
    click(TAKE);
    EXPECT_THAT(takeGains(), ElementsAre("booster_fire"));
}

TEST_F(Wheel, LeavesASpinWithTheNetworkThatItWasBoughtOn) {
    const std::string home = CurrentNetwork::network();
    open(Dialogs::PopupWheel);
    willSell("wheel", 2000);
    click(BUY);
    step(500);
    CurrentNetwork::setNetwork(CurrentNetwork::GAME_SERVICE);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    step(SPIN_MS);
    EXPECT_TRUE(canTouch(BUY));
    closeDialogs();

    CurrentNetwork::setNetwork(home);
    open(Dialogs::PopupWheel);
    step(SPIN_MS);
    closeDialogs();
    EXPECT_EQ(takeGains().size(), 1u);
}

TEST_F(Wheel, ExchangesThePrizeOnceForAVideoThatIsWatchedToItsEnd) {
    offerVideo(R"({"after": 500, "fail": "Cancel"})");
    rig(0);
    buySpin();
    EXPECT_FALSE(canTouch(TAKE));
    click(VIDEO);
    step(1000);
    EXPECT_EQ(underPointer(), "booster_fire");

    script("video.show", R"({"after": 500, "ok": true})");
    rig(6);
    doubleClick(VIDEO);
    step(2000);
    killAndPlayAgain();
    offerVideo(R"({"after": 500, "ok": true})");
    open(Dialogs::PopupWheel);
    EXPECT_FALSE(canTouch(VIDEO));
    click(TAKE);
    EXPECT_THAT(takeGains(), ElementsAre("ImageCoins5"));

    rig(0);
    buySpin();
    click(VIDEO);
    step(2000);
    pressBack();
    EXPECT_THAT(takeGains(), IsEmpty()) << "the wheel turns again";
    step(SPIN_MS);
    click(TAKE);
    EXPECT_EQ(takeGains().size(), 1u);

    // What closes it behind the video keeps the first prize; while the wheel turns again it takes the second.
    for (const auto& [closeAtMs, prize] : {std::pair(400, "booster_fire"), std::pair(2000, "booster_tornado")}) {
        rig(0);
        buySpin();
        rig(1);
        click(VIDEO);
        step(closeAtMs);
        DialogManager::currentDialog()->hide();
        step(2000);
        EXPECT_THAT(takeGains(), ElementsAre(prize));
        EXPECT_FALSE(PaidSpins::win());
    }
}

TEST_F(Wheel, PutsTheVipLastBeforeEveryFifthRoll) {
    open(Dialogs::PopupWheel({parseJson(R"({"rolled_count": 3, "roll_5_prize": 3})")}));
    buySpin();
    click(TAKE);
    EXPECT_TRUE(kit::findNode("WheelItem7/booster_frost"));
    EXPECT_TRUE(kit::findNode("WheelItem8/icon_vip"));
}

using NewWheel = Customer;

TEST_F(NewWheel, AsksForARatingOnlyAfterOneOfTheBestPrizes) {
    play(Value::object({{"mirel_level", 1005}, {"level", 10}}));
    for (const char* index : {"0", "3"}) {
        TesselAssets::instance()
            .getConfig("wheel_of_fortune_fb")
            .set("chances_first_5_payed_rolls", Value::object({{"1000000", Value::object().set(index, 1)}}));
        ASSERT_TRUE(Connection::addPurchasedItem("wheel"));
        step(SPIN_MS + 2000);
        EXPECT_EQ(DialogManager::isQueued(Dialogs::PopupRateApp), *index == '3');
        click(TAKE);
    }
}

using MapWheel = kit::GameTest;

TEST_F(MapWheel, IsOpenedFromTheMapAndPaidForInThePracticeStore) {
    ASSERT_TRUE(start(
        {.user = Value::object({{"mirel_level", 1011}, {"isSplashShowed", true}}), .options = {.practice = true}}));
    ASSERT_TRUE(kit::stepToFirstScreen());
    const auto tapAndWait = [](const char* path, double ms = 3000) {
        EXPECT_TRUE(kit::reachable(&kit::node(path))) << path;
        kit::tap(path);
        step(ms);
    };
    step(3000);
    tapAndWait("ButtonBuy");
    tapAndWait("MessageCard/BtnYes");
    EXPECT_TRUE(UserBoosters::hasBooster(91));
    for (int left = 3; DialogManager::isDialogs() && left > 0; --left)
        tapAndWait("BtnCloseViolet");
    EXPECT_FALSE(kit::reachable(&kit::node("BtnStartetPack")));

    tapAndWait("BtnWheel");
    tapAndWait(BUY);
    tapAndWait("MessageCard/BtnYes", SPIN_MS);
    tapAndWait(VIDEO, 6000 + SPIN_MS);
    ASSERT_TRUE(PaidSpins::win() && PaidSpins::win()->retryUsed);
    tapAndWait(TAKE);
    EXPECT_FALSE(PaidSpins::win());
}

} // namespace
} // namespace game
