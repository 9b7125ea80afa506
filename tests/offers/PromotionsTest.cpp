// Offers and banners in the whole program, against the server's handlers. An offer's whole way is in app/journey.
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/services/Services.h"
#include "kit/FakeNetwork.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "offers/BannerPanel.h"
#include "offers/OffersHelper.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Adverts.h"
#include "state/CurrentNetwork.h"
#include "state/LaunchVarsHelper.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/OfferDialogs.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using eng::Value;
using kit::Fault;
using kit::Service;

class Promo : public kit::ScreenTest {
protected:
    /// On the real map, at its fifth level.
    void arrive() {
        ASSERT_TRUE(start({.user = Value::object({{"mirel_level", 1005}, {"coins", 0}, {"isSplashShowed", true}})}));
        ASSERT_TRUE(kit::stepToFirstScreen());
        step(2000);
    }
    static void revisitMap() {
        Display::switchScreen(MIRELWORLD_SCREEN);
        step(3000);
    }
    static void tap(const char* path) {
        kit::tap(path);
        step(2000);
    }
    static bool opensAt(const char* trigger, DialogId dialog) {
        CrossPromo::instance().registerEvent(trigger);
        step(2000);
        const bool opened = DialogManager::isVisible(dialog);
        if (opened)
            tap("BtnCloseViolet");
        return opened;
    }
    static std::vector<std::string> openedLinks() {
        std::vector<std::string> links;
        for (const ServiceCall& call : services().log())
            if (call.name == "openUrl")
                links.push_back(call.arguments[0].toText());
        return links;
    }
};

TEST_F(Promo, NothingStartsWithTheShippedConfiguration) {
    arrive();
    EXPECT_FALSE(OffersHelper::getOffers() || OffersHelper::getBanner() || BannerPanel::isShowed());
    EXPECT_FALSE(CrossPromo::instance().isAllowed(Dialogs::PopupCrosspromo));
}

TEST_F(Promo, OnlyAnAcceptedOfferPaysAndOnlyWhatIsSound) {
    const Value offer = Showroom::sampleOffer().set("link", "file:///etc/passwd");
    offer["steps"][0].set("prize", parseJson(R"([{"type": "coins", "count": -5}, {"type": "gems", "count": 9},
                                                 {"type": "booster_9999", "count": 1}, {"type": "coins", "count": 3}])"));
    servers.settings().offers = Value::list({offer});
    arrive();
    EXPECT_EQ(servers.calls(Service::Offers).at(0).fields["level"], "5");
    revisitMap();
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupOffersQuests));
    EXPECT_FALSE(seen("Step1/Prize2"));

    servers.fail(Service::Offers, Fault::Rubbish, {.times = 1});
    tap("ButtonAccept");
    EXPECT_THAT(OffersHelper::getOffers()->rewards(), IsEmpty());
    step(3000);
    tap("ButtonAccept");
    EXPECT_THAT(openedLinks(), IsEmpty());

    // Two steps lie behind the player: one greeting, two prizes.
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupCrosspromoNewCongrat));
    EXPECT_EQ(textOf("tfHeadline"), "Reach level 5");
    tap("ButtonAccept");
    tap("ButtonAccept");
    EXPECT_EQ(player().coins(), 3);
    tap("ButtonAccept");
    EXPECT_EQ(player().coins(), 43);
    EXPECT_TRUE(UserBoosters::hasBooster(18));
    EXPECT_FALSE(UserBoosters::hasBooster(9999));
    const std::string owner = "kelto_id=" + Saves::load("", false)["kelto_id"].toText();
    EXPECT_EQ(servers.saveOf(owner)["user"]["coins"], 43);
    revisitMap();
    EXPECT_FALSE(DialogManager::isDialogs());
}

TEST_F(Promo, APrizeThatTheSaveHoldsIsNotPaidAgainAfterAKill) {
    servers.settings().offers = Value::list({Showroom::sampleOffer()});
    arrive();
    revisitMap();
    tap("ButtonAccept");
    tap("ButtonAccept");
    Saves::save(Value::object({{"last_offer_step", "spring-4"}}));
    tap("ButtonAccept");
    EXPECT_EQ(player().coins(), 0);
    tap("ButtonAccept");
    EXPECT_EQ(player().coins(), 40);
    EXPECT_THAT(OffersHelper::getOffers()->rewards(), IsEmpty());
}

TEST_F(Promo, APrizeThatIsOwedStaysWithItsPlayer) {
    services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                    "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
    servers.settings().offers = Value::list({Showroom::sampleOffer()});
    arrive();
    revisitMap();
    tap("ButtonAccept");
    tap("ButtonAccept");
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupOfferRewards));
    const DialogRequest shown = DialogManager::currentDialog()->request();
    const auto closeAll = [] {
        for (int left = 10; left > 0 && DialogManager::isDialogs(); --left, step(2000))
            DialogManager::hideCurrentDialogs();
    };

    kit::FakeNetwork::install("77");
    MobileNetworkingManager::connectToSocialWeb();
    step(10'000);
    ASSERT_TRUE(CurrentNetwork::isFb());
    EXPECT_FALSE(DialogManager::isVisible(Dialogs::PopupOfferRewards));
    closeAll();
    DialogManager::showDialog(shown);
    step(2000);
    EXPECT_FALSE(DialogManager::isDialogs()) << "it has waited in the queue";
    EXPECT_FALSE(UserBoosters::hasBooster(18));

    MobileNetworkingManager::goOffline({});
    step(10'000);
    ASSERT_FALSE(CurrentNetwork::isFb());
    closeAll();
    EXPECT_TRUE(UserBoosters::hasBooster(18));
    EXPECT_THAT(OffersHelper::getOffers()->rewards(), IsEmpty());
}

TEST_F(Promo, WhoLogsInNextHasOffersOfTheirOwn) {
    services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                    "social.graph": [{"ok": {"object": {"id": "77", "token_for_business": "a"}}},
                                                     {"ok": {"object": {"id": "78", "token_for_business": "b"}}}]})"));
    servers.settings().offers = Value::list({Showroom::sampleOffer()});
    arrive();
    const auto logIn = [](const char* id) {
        kit::FakeNetwork::install(id);
        MobileNetworkingManager::connectToSocialWeb();
        step(10'000);
        ASSERT_TRUE(CurrentNetwork::isFb());
    };
    logIn("77");
    ASSERT_TRUE(OffersHelper::getOffers() && OffersHelper::getOffers()->initialised());
    Display::switchScreen(MAIN_SCREEN); // which stays where it is at a login
    step(3000);
    MobileNetworkingManager::goOffline({});
    step(10'000);
    logIn("78");
    EXPECT_FALSE(OffersHelper::getOffers()->initialised());
    revisitMap();
    EXPECT_TRUE(OffersHelper::getOffers()->initialised());
}

TEST_F(Promo, TheBannerKeepsToItsTriggersAndToTheDaysLimit) {
    servers.settings().banner =
        Showroom::sampleBanner().set("show_limit", 3).set("triggers", Value::object({{"show_buylifes", 2}}));
    servers.settings().offers = Value::list({Showroom::sampleOffer()});
    arrive();
    revisitMap();
    ASSERT_TRUE(DialogManager::isVisible(Dialogs::PopupCrosspromoNewBanner));
    tap("ButtonAccept");
    EXPECT_THAT(openedLinks(), ElementsAre("market://details?id=knobel"));
    EXPECT_FALSE(DialogManager::isDialogs()) << "the map shows one promotion by itself";

    const auto opens = [](const char* trigger) { return opensAt(trigger, Dialogs::PopupCrosspromoNewBanner); };
    EXPECT_FALSE(opens(CrossPromo::EVENT_SHOW_EXIT));
    for (const bool expected : {false, true, false, true, false, false, false})
        EXPECT_EQ(opens(CrossPromo::EVENT_SHOW_BUYLIFES), expected);
    ServerClock::setUnixTime(ServerClock::getUnixTime() + 24 * 3600);
    EXPECT_TRUE(opens(CrossPromo::EVENT_SHOW_BUYLIFES));
}

TEST_F(Promo, WhatALevelTriggersWaitsForTheMap) {
    servers.settings().offers =
        Value::list({Showroom::sampleOffer().set("triggers", Value::object({{"show_exit", 1}}))});
    arrive();
    play(1003);
    input().key(Key::Back);
    step(2000);
    tap("BtnExitPopup");
    step(3000);
    EXPECT_FALSE(inLevel());
    EXPECT_TRUE(DialogManager::isVisible(Dialogs::PopupOffersQuests));
}

TEST_F(Promo, TheConfiguredBannerPassesItsFiltersAndComesOnce) {
    Value banner = Showroom::sampleBanner();
    servers.settings().configuration.set("enable_banner", true).set("banner_data", banner.copy().set("payers", true));
    arrive();
    for (const char* unfit : {R"({"min_days": 3})", R"({"countries": ["FR"]})", R"({"platforms": ["IOS"]})",
                              R"({"link": "javascript://x"})", R"({"image": "http://nowhere.test/x.png"})"}) {
        BannerPanel::show(Utils::extend({}, {banner, parseJson(unfit)}));
        step(1000);
        EXPECT_FALSE(BannerPanel::isShowed()) << unfit;
    }
    serverSettings().BANNER_DATA = banner.set("payers", false).set("platforms", Value::list({"AND"}));
    revisitMap();
    tap("BannerImage");
    EXPECT_THAT(openedLinks(), SizeIs(1));
    revisitMap();
    EXPECT_EQ(kit::findNode("BannerImage"), nullptr);
}

TEST_F(Promo, AnotherGameIsRecommendedOnceAndOnlyWithItsLink) {
    arrive();
    LaunchVarsHelper::init(Value::object({{"wistera_mix_promo3", "https://wistera.test"}, {"knobel_mix_promo", ""}}));
    const CrossPromo& promo = CrossPromo::instance();
    EXPECT_TRUE(promo.isAllowed(Dialogs::PopupCrosspromo));
    EXPECT_FALSE(promo.isAllowed(Dialogs::PopupPromoKnobelMix));
    EXPECT_FALSE(promo.isAllowedAfterWin()) << "that is for Facebook";
    DialogManager::showDialog(Dialogs::PopupCrosspromo);
    step(2000);
    tap("ButtonAccept");
    EXPECT_THAT(openedLinks(), ElementsAre("https://wistera.test"));
    EXPECT_FALSE(promo.isAllowed(Dialogs::PopupCrosspromo));
}

} // namespace
} // namespace game
