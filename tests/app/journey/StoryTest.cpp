// What the outside learns of a new player's first levels, and what it offers on the way.
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "robot/journey/Traveller.h"
#include "shell/Display.h"
#include "showroom/Adverts.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using eng::Value;
using Lines = std::vector<std::string>;

// Plays the real game against the test servers. A test sets the servers up before it launches,
// lets the robot travel to a dialog or a state, and then taps for itself. Most steps build on the
// one before, hence the assertions between them.
class Story : public kit::ScreenTest {
protected:
    void launch() { kit::launchGame(servers, {.download = true, .options = {.practice = true}}); }
    /// Unlike the robot, a player looks at the comic for a while.
    void launchToComic() {
        launch();
        ASSERT_TRUE(kit::stepToHandOver() && awaits(Dialogs::SplashScreenSoc));
        step(3000);
    }
    // The servers keep their settings and the player's progress carries over, so a test can check
    // what is not repeated after a restart.
    void launchAgain() {
        restart();
        launch();
    }

    /// The robot plays on, and leaves the dialog to the test.
    [[nodiscard]] bool travelTo(DialogId dialog) {
        // Travelling stops as soon as the dialog is visible. It may not be active yet, so the wait
        // for that follows before the test taps.
        return travelUntil([&] { return DialogManager::isVisible(dialog); }) && awaits(dialog);
    }
    // Asks before each act, so a goal already reached costs none, and once more at the end, so the
    // last act counts too. The limit turns a robot that is stuck into a failed test.
    [[nodiscard]] bool travelUntil(const std::function<bool()>& arrived) {
        for (int acts = 0; acts < 5000 && !arrived(); ++acts)
            traveller.act();
        return arrived();
    }
    // The current dialog is only looked at once the wanted one is visible. Running out of time
    // gives false, which tests also use to show that a dialog does not come.
    static bool awaits(DialogId dialog) {
        return stepUntil(
            [&] { return DialogManager::isVisible(dialog) && DialogManager::currentDialog()->dialogActive; }, 10'000);
    }
    static void tapAndWait(const char* path) {
        kit::tap(path);
        step(1500);
    }

    Traveller traveller{1};
};

/// The event with those of its fields that tell the story.
std::string lineOf(const std::string& event, const std::function<std::string(const char*)>& field) {
    Lines words{event};
    // The order here is the order in the line, whatever the event's own order. Empty fields are
    // left out, so a levelStart with only a level of 1001 becomes "levelStart 1001".
    for (const char* name :
         {"level", "loadType", "ingameLoadType", "mapLoadType", "UILocation", "UIType", "type", "add", "add2"})
        if (!field(name).empty())
            words.push_back(field(name));
    return join(words, " ");
}

TEST_F(Story, TheEventsOfTheFirstLevelsTellItOnce) {
    Lines own, delta, loadSteps;
    // Both addresses must be in the configuration before the launch, and the routes below catch
    // what is sent to them.
    servers.settings().configuration.set("kelto_stat_url", "http://own.test").set("kelto_stat_app_id", "app");
    servers.settings().configuration.set("delta_dna_url", "http://delta.test").set("delta_dna_key", "key");
    http().route("http://own.test", [&](const HttpCall& call) {
        own.push_back(lineOf(call.field("event"), [&](const char* name) { return call.field(name); }));
        return HttpReply{};
    });
    http().route("http://delta.test", [&](const HttpCall& call) {
        // One call can carry several events here, while the other service gets one event with each
        // call.
        for (const Value& event : parseJson(call.body)["events"].items()) {
            // Load steps are kept apart, as they are only checked for repeats and not against a
            // fixed list.
            if (event["event"] == "loadStep")
                loadSteps.push_back(event["params"]["loadStep"].toText());
            else if (event["event"] != "frameRate") // it comes by the clock
                delta.push_back(
                    lineOf(event["event"].toText(), [&](auto name) { return event["params"][name].toText(); }));
        }
        return HttpReply{};
    });

    launchToComic();
    ASSERT_TRUE(travelUntil([&] { return traveller.bestWin() == 1002; }));
    ASSERT_TRUE(travelTo(Dialogs::PopupLevelStart));
    // Closing the start dialog and visiting the shop puts both into the story. After the shop the
    // start dialog is shown again, which is why 1003 has two show events below.
    tapAndWait("BtnCloseViolet");
    tapAndWait("BtnShop");
    tapAndWait("BtnCloseViolet");
    ASSERT_TRUE(travelUntil([] { return screenState().isGame(); }));
    step(8000);
    // Going to the background is what ends the session, and the steps after it leave time for the
    // last events to be sent.
    app().setBackground(true);
    step(10'000);

    // The lists are compared whole and in order, so an event that is missing, extra or told twice
    // fails the test.
    EXPECT_EQ(own, (Lines{"install", "launch", "levelStart 1001", "levelWin 1001", "levelUp 1002", "levelStart 1002",
                          "levelWin 1002", "levelUp 1003", "custom buy_from_shop open_popup_buy_from_shop",
                          "levelStart 1003"}));
    // clang-format off
    EXPECT_EQ(delta, (Lines{
        "install", "ingameLoadStarted QW", "loadFinished INSTALL", "gameStarted", "mapLoaded QW",
        "ingameLoadStarted LEVEL", "levelStart 1001", "levelWin 1001", "levelUp 1002",
        "ingameLoadStarted QW", "mapLoaded QW",
        "uiInteraction popup_level_start_1002 show", "uiInteraction popup_level_start_1002 start",
        "ingameLoadStarted LEVEL", "levelStart 1002", "levelWin 1002", "levelUp 1003",
        "ingameLoadStarted QW", "mapLoaded QW",
        "uiInteraction popup_level_start_1003 show", "uiInteraction popup_level_start_1003 close",
        "shopEntered",
        "uiInteraction popup_level_start_1003 show", "uiInteraction popup_level_start_1003 start",
        "ingameLoadStarted LEVEL", "levelStart 1003",
        "sessionEnded"}));
    // clang-format on
    EXPECT_THAT(loadSteps, Not(IsEmpty()));
    // A set drops repeats, so equal sizes mean that no load step was told twice.
    EXPECT_EQ(std::set(loadSteps.begin(), loadSteps.end()).size(), loadSteps.size());
}

TEST_F(Story, ALossARestartAndLeavingAreToldOnce) {
    Lines own;
    servers.settings().configuration.set("kelto_stat_url", "http://own.test").set("kelto_stat_app_id", "app");
    http().route("http://own.test", [&](const HttpCall& call) {
        own.push_back(lineOf(call.field("event"), [&](const char* name) { return call.field(name); }));
        return HttpReply{};
    });
    begin({});
    // Moves until some dialog opens, 20 times at most, and then insists that it is the one
    // offering more moves.
    const auto runOutOfMoves = [&] {
        for (int moves = 0; moves < 20 && !DialogManager::isDialogs(); ++moves)
            makeMove();
        return awaits(Dialogs::PopupPrefailMobile);
    };
    // With a limit of one move, the first move already brings the offer.
    play("r g r y b\nb r y w g\nw y b g w\ng w y b v\nv v w v y", R"({"moveLimit": 1})");
    ASSERT_TRUE(runOutOfMoves());
    tapAndWait("Btn5Green");
    settle();
    // The level goes on after the purchase until the moves run out again. Only declining the
    // second offer makes it a loss, so levelLose must come once.
    ASSERT_TRUE(runOutOfMoves());
    tapAndWait("BtnCloseViolet");
    ASSERT_TRUE(awaits(Dialogs::PopupLevelLoss));
    tapAndWait("BtnReplay");
    settle();
    input().key(Key::Back);
    ASSERT_TRUE(awaits(Dialogs::PopupLevelExit));
    tapAndWait("BtnExitPopup");
    step(10'000);
    // The replay is told as levelRestart and not as a second levelStart, and leaving it as
    // levelAbort and not as another loss.
    EXPECT_EQ(own, (Lines{"install", "launch", "levelStart 1013", "coinsSpent", "custom uni res_add 1",
                          "levelLose 1013", "levelRestart 1013", "levelAbort 1013"}));
}

TEST_F(Story, AnOfferIsAcceptedCompletedAndPaidOnce) {
    // The offer must be there before the launch, as the game learns of it from the servers on the
    // way in.
    servers.settings().offers = Value::list({Showroom::sampleOffer()});
    launchToComic();
    ASSERT_TRUE(travelTo(Dialogs::PopupOffersQuests));
    EXPECT_EQ(player().mirel_level(), 1002);
    tapAndWait("ButtonAccept");
    EXPECT_FALSE(DialogManager::isVisible(Dialogs::PopupOffersQuests));

    ASSERT_TRUE(travelTo(Dialogs::PopupCrosspromoNewCongrat));
    EXPECT_EQ(player().mirel_level(), 1004);
    EXPECT_TRUE(Display::isMapReady());
    ASSERT_TRUE(travelTo(Dialogs::PopupOfferRewards));
    const int coins = player().coins();
    // The second tap follows with no time between, and the prize of 25 must still be paid once.
    kit::tap("ButtonAccept");
    tapAndWait("ButtonAccept");
    EXPECT_EQ(player().coins(), coins + 25);

    // The service hears nothing of the second step, and the game ends before its prize is taken.
    servers.fail(kit::Service::Offers, kit::Fault::Down);
    ASSERT_TRUE(travelTo(Dialogs::PopupOfferRewards));
    EXPECT_EQ(player().mirel_level(), 1005);
    // Taken before the restart, so the sums below also show that the restart itself pays nothing.
    const int before = player().coins();
    servers.mendAll();
    launchAgain();
    ASSERT_TRUE(kit::stepToHandOver() && kit::stepToFirstScreen() && awaits(Dialogs::PopupOfferRewards));
    // The service is down again while the prize is taken. Closing the dialog must pay the 40 coins
    // all the same.
    servers.fail(kit::Service::Offers, kit::Fault::Down);
    tapAndWait("BtnCloseViolet");
    EXPECT_EQ(player().coins(), before + 40);

    servers.mendAll();
    // Forgetting the earlier calls makes sure that the last one read below was made after this
    // launch.
    servers.forgetCalls();
    launchAgain();
    ASSERT_TRUE(kit::stepToHandOver() && kit::stepToFirstScreen());
    // The prize was taken while the service could not hear of it, yet it is not offered again, and
    // the service now learns that it is paid.
    EXPECT_FALSE(awaits(Dialogs::PopupOfferRewards));
    EXPECT_EQ(player().coins(), before + 40);
    const auto told = servers.calls(kit::Service::Offers).back().fields;
    EXPECT_EQ(told["steps"].toText() + " " + told["state"].toText(), "spring-5 paid");
}

TEST_F(Story, TheFirstPurchaseWaitsBehindTheComicAndIsSoldOnce) {
    servers.settings().firstPurchasePack = parseJson(R"({"item_id": 7, "auto_id_": 7, "count": 200, "price": 2.99})");
    // A level counts as being played only once the change of screens is over.
    const auto isPlaying = [] { return screenState().isGame() && !screenState().changingScreen; };
    launchToComic();
    EXPECT_TRUE(DialogManager::isQueued(Dialogs::PopupSaleCoins));
    // Stops at whichever comes first, the level or the sale. The next check then demands that it
    // was the level.
    ASSERT_TRUE(travelUntil([&] { return isPlaying() || DialogManager::isVisible(Dialogs::PopupSaleCoins); }));
    EXPECT_TRUE(isPlaying());
    // Waits the full time, so a sale that came late over the level would be noticed too.
    EXPECT_FALSE(awaits(Dialogs::PopupSaleCoins));

    // Who has not won the first level is sent straight into it.
    launchAgain();
    ASSERT_TRUE(kit::stepToHandOver() && stepUntil(isPlaying, 20'000));
    step(3000);
    EXPECT_FALSE(DialogManager::isDialogs());
    // The robot wins the first level on the way here. Closing the dialog then leaves the map free
    // to be used, with no sale in front of it.
    ASSERT_TRUE(travelTo(Dialogs::PopupLevelStart));
    tapAndWait("BtnCloseViolet");
    EXPECT_TRUE(kit::reachable(&kit::node("BtnAction")));

    launchAgain();
    // With the first level won, the sale comes by itself after the launch.
    ASSERT_TRUE(kit::stepToHandOver() && awaits(Dialogs::PopupSaleCoins));
    const int coins = player().coins();
    tapAndWait("BtnBuy");
    // The purchase has to be confirmed in a second dialog before the 200 coins of the pack arrive.
    tapAndWait("MessageCard/BtnYes");
    step(3000);
    EXPECT_EQ(player().coins(), coins + 200);

    // The servers still have the pack in their settings, so it is the purchase that must keep the
    // sale away.
    launchAgain();
    ASSERT_TRUE(kit::stepToHandOver());
    EXPECT_FALSE(awaits(Dialogs::PopupSaleCoins));
    EXPECT_FALSE(SeedPacksList::isFirstPurchase());
}

} // namespace
} // namespace game
