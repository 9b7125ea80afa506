// The login offer, and what the game has but never opens.
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "friends/FriendsTest.h"
#include "friends/PopupNews.h"
#include "friends/leaderboard/Leaderboard.h"
#include "rules/LevelParams.h"
#include "shell/Prompts.h"
#include "social/friends/FriendsAllList.h"
#include "social/friends/FriendsAppList.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using testing::ElementsAre;

using Offer = FriendsTest;

TEST_F(Offer, ComesOnceADayAndNeverLogsAPlayerOut) {
    ASSERT_TRUE(LoginOffer::isCanShow());
    show(Dialogs::PopupFBLogin);
    EXPECT_FALSE(LoginOffer::isCanShow());
    logIn(1);
    click("BtnLogin");
    step(2000);
    EXPECT_FALSE(openDialog());
    EXPECT_TRUE(OxaSocApi::isFb());
}

TEST_F(Offer, ThePermissionDialogTellsOnceThatItHasClosed) {
    int closed = 0;
    TesselBaseDialog& dialog = show(Dialogs::PopupFacebookConnect({.callback = [&] { ++closed; }}));
    dialog.hide();
    dialog.hide();
    settle();
    EXPECT_EQ(closed, 1);
}

class News : public FriendsTest {
protected:
    News() {
        Config::setSetting("HTTP_SERVER", "web.test");
        Showroom::servePicture(IpManager::serverURL() + "/assets/posting/600/spring.jpg?rev=0", "practice/leo.png");
    }
    PopupNews& open(const char* type) {
        const Value news =
            parseJson(concat(R"({"banner": "spring", "gift_data": {"count": 2, "type": ")", type, "\"}}"));
        return dynamic_cast<PopupNews&>(show(Dialogs::PopupNews({news})));
    }
};

TEST_F(News, NamesItsGift) {
    const std::pair<const char*, const char*> CASES[] = {{"coins_500", "Coins x500"},
                                                         {"booster_17", "x 2"},
                                                         {"booster_110", "30 days"},
                                                         {"booster_9999", "2"},
                                                         {"x", "2"}};
    for (const auto& [type, amount] : CASES) {
        EXPECT_EQ(open(type).field("tfCount").text(), amount);
        DialogManager::hideCurrentDialogs(true);
        settle();
    }
}

TEST_F(News, KeepsOneBannerAndClosesWhenItIsPosted) {
    logIn(1);
    PopupNews& dialog = open("coins_5");
    EXPECT_EQ(dialog.sprite("ImageNews").count(), 2);
    dialog.showBanner(Bitmap(600, 400));
    EXPECT_EQ(dialog.sprite("ImageNews").count(), 2);
    click("BtnTell");
    step(100);
    settle();
    EXPECT_FALSE(openDialog());
}

using TallLeaderboard = FriendsTest;

TEST_F(TallLeaderboard, RanksPagesAndFeaturesAnotherFriendAfterARefusal) {
    constexpr int LEVEL = 1007;
    logIn(6, 2);
    FriendsAllList::setAllFriends(FriendsManager::instance().allFriends());
    FriendsAppList::setAppFriends({"1", "2", "3", "4", "5", "6"});
    FriendsAppList::setTopScoresForLevel(
        LEVEL,
        parseJson(R"([{"user_id": "1", "score": 90}, {"user_id": "2", "score": 200}, {"user_id": "3", "score": 90}])"));
    LevelParams::addLevelData(LEVEL, Value::object());
    const auto panel = make<Leaderboard>(LEVEL, 150);
    Root3d::instance().add(panel);

    Ids order;
    for (const FriendData& row : panel->rows())
        order.push_back(row.me ? std::to_string(row.currentLevelScore) : row.firstName);
    EXPECT_THAT(order, ElementsAre("F2", "150000", "F3", "F1", "F6", "F5", "F4"));
    EXPECT_FALSE(canTouch("BtnTopUp"));
    click("BtnTopDown");
    step(200);
    EXPECT_TRUE(canTouch("BtnTopUp") && !canTouch("BtnTopDown"));

    script("social.request", R"([{"fail": "Cancel"}])");
    panel->inviteFeaturedFriend();
    EXPECT_EQ(text("ItemFriendTopInvite.tfName"), "F7");
    step(100);
    EXPECT_EQ(text("ItemFriendTopInvite.tfName"), "F8");
}

} // namespace
} // namespace game
