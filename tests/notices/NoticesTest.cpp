#include "core/config/Config.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/services/Services.h"
#include "engine/time/App.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "kit/Reports.h"
#include "notices/PopupExit.h"
#include "player/User.h"
#include "shell/Prompts.h"
#include "state/ScreenState.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Notices : public kit::DialogTest {
protected:
    static std::vector<std::string> openedLinks() {
        std::vector<std::string> links;
        for (const ServiceCall& call : services().log())
            if (call.name == "openUrl")
                links.push_back(call.arguments[0].toText());
        return links;
    }

    static void answer(std::string_view button) {
        click(button);
        settle();
    }
};

TEST_F(Notices, TheExitQuestionHoldsTheBackKeyOnlyWhileItSlides) {
    screenState().changingScreen = true;
    show(Dialogs::PopupExit);
    EXPECT_FALSE(screenState().changingScreen);
    pressBack();
    step(400);
    EXPECT_TRUE(screenState().changingScreen);
    settle();
    EXPECT_FALSE(screenState().changingScreen || app().exiting());

    show(Dialogs::PopupExit);
    click("BtnExitPopupOrange");
    EXPECT_TRUE(app().exiting());
}

TEST_F(Notices, AnExitQuestionThatCannotBeBuiltFreesTheBackKey) {
    struct Broken : PopupExit {
        Broken() { _atlasNameDialog = "NoSuchNode"; }
    };
    DialogManager::addRows({DialogRow::of<Broken>(Dialogs::PopupExit)});
    screenState().changingScreen = true;
    DialogManager::showDialog(Dialogs::PopupExit);
    settle();
    EXPECT_FALSE(screenState().changingScreen);
    takeErrors();
}

TEST_F(Notices, TheUpdateNeverClosesAndOpensOnlyLinksOfAStore) {
    show(Dialogs::PopupUpdate({}));
    const Point button = kit::Spot(&nodeAt("BtnUpdate")).point;
    for (const char* link : {"market://details?id=game", "file:///etc/passwd", "mailto:a@b.test?x=http://", "",
                             "HTTPS://store.test/game"}) {
        openData<UpdateData>().url = link;
        kit::tap(button);
        step(100);
        kit::tap(button); // a double tap opens the page once
        step(300);
    }
    EXPECT_THAT(openedLinks(), ElementsAre("market://details?id=game", "HTTPS://store.test/game"));
    EXPECT_THAT(takeErrors(), testing::SizeIs(3));

    pressBack();
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupUpdate);
    EXPECT_FALSE(isSeen("BtnCloseViolet"));
}

class Rating : public Notices {
protected:
    Rating() {
        Showroom::setOnline();
        Showroom::changeUser({{"level", 10}});
    }
};

TEST_F(Rating, ComesAgainUntilFiveStarsLeadToTheStore) {
    serverSettings().STORE_LINK = "market://details?id=game";
    show(Dialogs::PopupRateApp);
    answer("BtnCloseViolet");
    EXPECT_TRUE(RatePrompt::canShow());

    show(Dialogs::PopupRateApp);
    answer("BtnRate_5");
    EXPECT_THAT(openedLinks(), ElementsAre("market://details?id=game"));
    EXPECT_FALSE(RatePrompt::canShow() || openDialog());
}

TEST_F(Rating, CountsAsAnsweredAlsoWithoutAStore) {
    show(Dialogs::PopupRateApp);
    answer("BtnRate_5");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("goToRatePage - no url")));
    EXPECT_FALSE(RatePrompt::canShow() || openDialog());
}

TEST_F(Rating, FewerStarsWriteAMailWhoseTextsCannotAddRecipients) {
    Config::setSetting("support_maillist_android_int", "help@game.test");
    player().user_id = "7&bcc=x@y.test";
    show(Dialogs::PopupRateApp);
    answer("BtnRate_1");
    EXPECT_THAT(openedLinks(), ElementsAre(testing::MatchesRegex(
                                   "mailto:help@game.test\\?subject=[^ &]+%207%26bcc%3Dx%40y.test&body=Hello[^ &]+")));
    EXPECT_FALSE(RatePrompt::canShow() || openDialog());
}

TEST_F(Notices, OnlyAReminderChosenAfterThePromptEndsThePrompting) {
    const kit::Reports reports;
    const auto stored = [] { return writeJson(LocalPushManager::pushSettings()); };
    show(Dialogs::PopupNotificationOptions);
    EXPECT_EQ(stored(), R"({"push_life":false,"push_other":false})");
    click("BlockNotifications_1.CheckBox");
    answer("BtnCloseViolet");
    EXPECT_EQ(stored(), R"({"push_life":true,"push_other":false})");

    show(Dialogs::PopupNotification);
    answer("BtnAccept");
    click("BlockNotifications_1.CheckBox");
    EXPECT_EQ(stored(), R"({"push_life":false,"push_other":false})");
    click("BlockNotifications_2.CheckBox");
    EXPECT_EQ(stored(), R"({"push_life":false,"push_other":true,"dialog":"PopupNotification"})");
    EXPECT_THAT(reports.interactions(), ElementsAre("popup_notification_options_1020 select check_box push_life",
                                                    "popup_notification_options_1020 unselect check_box push_life",
                                                    "popup_notification_options_1020 select check_box push_other"));
}

} // namespace
} // namespace game
