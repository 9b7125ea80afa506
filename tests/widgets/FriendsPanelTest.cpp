#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "kit/GameTest.h"
#include "kit/Gestures.h"
#include "showroom/Company.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "state/Dispatchers.h"
#include "state/ScreenState.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/FriendsDialog.h"
#include "widgets/friends/FriendRanking.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

constexpr int LEVEL = 1007;
constexpr int SEND_LIFE = FriendRequest::FRIEND_REQUEST_SEND_LIFE;

class FriendsPanel : public kit::DialogTest {
protected:
    void open() { show(Dialogs::PopupLevelStart({.id = LEVEL})); }

    static std::vector<std::string> ranking(int level = LEVEL) {
        std::vector<std::string> lines;
        for (const FriendData& row : FriendRanking::rows(level, 0))
            lines.push_back(row.firstName + " " + std::to_string(row.currentLevelScore));
        return lines;
    }

    static std::string dots() {
        std::string shown;
        for (DisplayObject* dot : nodeAt("ContainerDots").asSprite()->children())
            if (dot->name() == "PageActive")
                shown += dot->visible() ? '*' : '.';
        return shown;
    }
};

TEST_F(FriendsPanel, RanksScoresThenThoseWhoGotALifeThenTheRestByName) {
    Showroom::joinFriends(LEVEL, {{"zoe"}, {Showroom::ME, 12}, {"Bea", 20}, {"Al", 30}, {"Yul"}, {"cy"}});
    FriendsLock::instance().addToLock("Bea", SEND_LIFE);
    EXPECT_THAT(ranking(), ElementsAre("Al 30000", "Mirel 12000", "Bea 20000", "cy 0", "Yul 0", "zoe 0"));

    FriendsManager::instance().addTopScore(LEVEL, "zoe", 0);
    EXPECT_EQ(ranking().back(), "zoe 0") << "the server may know of no score";

    std::vector<Showroom::Friend> crowd;
    for (int score = 1; score <= 14; ++score)
        crowd.push_back({"F" + std::to_string(score), score});
    Showroom::joinFriends(LEVEL, crowd);
    EXPECT_EQ(ranking().size(), 12u);
    EXPECT_EQ(ranking().back(), "F3 3000");

    constexpr int DOMINOES = 19;
    Showroom::joinFriends(DOMINOES, {{"Al", 30}});
    EXPECT_EQ(ranking(DOMINOES).front(), "Al 3000") << "unlike the points of the win dialog";
}

TEST_F(FriendsPanel, WaitsForTheFirstFriendAndAsksOnceForTheTop) {
    Showroom::joinFriends(1, {});
    int tops = 0;
    GLOBAL_DISPATCHER().on(NetworkEvent::LEADERBOARD_UPDATE, nullptr, [&] { ++tops; });
    open();
    EXPECT_TRUE(logged("Empty List Received"));

    FriendsManager::instance().addAppFriend(kit::person("1", "Alexandrina-Marie"));
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::FRIENDS_LIST_DATA));
    step(5000);
    EXPECT_THAT(texts(), Contains("Alexandrina-M..."));
    EXPECT_EQ(tops, 1);
    EXPECT_EQ(dots(), "");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("level_top"))); // no game server stands behind the showroom
}

TEST_F(FriendsPanel, ASwipeTurnsThePageAndItsDotAndANewRankingStaysThere) {
    Showroom::joinFriends(LEVEL);
    open();
    EXPECT_THAT(texts(), IsSupersetOf({"Anna", "148000", "Maximilian", "Mirel"}));
    EXPECT_EQ(dots(), "*..");
    const Point middle = nodeAt("ContainerTouchArea").boundsIn(nullptr).center();
    kit::drag(middle, middle - Point{300, 0});
    step(600);
    EXPECT_EQ(dots(), ".*.");
    EXPECT_THAT(texts(), Contains("Mia"));

    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::LEADERBOARD_UPDATE)); // as when a life was sent
    EXPECT_EQ(dots(), ".*.");
    EXPECT_THAT(texts(), Contains("Mia"));
}

TEST_F(FriendsPanel, AHeartSendsOneLifeAlsoWhenTheStripIsRebuiltMeanwhile) {
    const auto facebook = kit::FakeNetwork::logIn("77");
    step(1000);
    facebook->answerMs = 1000;
    Showroom::joinFriends(LEVEL, {{"Anna", 9}, {Showroom::ME, 5}});
    open();

    Showroom::setOnline(false);
    click("IconSendHeartTop");
    step(5000);
    EXPECT_TRUE(facebook->requests.empty());

    Showroom::setOnline();
    http().route("http://showroom.test/ping", {.afterMs = 1000});
    click("IconSendHeartTop");
    for (int rebuilt = 0; rebuilt < 2; ++rebuilt) {
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::LEADERBOARD_UPDATE));
        step(900);
        EXPECT_FALSE(canTouch("IconSendHeartTop"));
    }
    step(5000);
    EXPECT_EQ(facebook->requests.size(), 1u);
    EXPECT_TRUE(FriendsLock::instance().isLocked("Anna", SEND_LIFE));
    EXPECT_FALSE(isSeen("IconSendHeartTop"));
    EXPECT_THAT(join(texts(), " "), HasSubstr("Mirel 5000 Anna 9000"));
    EXPECT_THAT(takeErrors(), Contains(HasSubstr("request_friend")));
}

TEST_F(FriendsPanel, InvitingGoesAheadOfTheQueueAndKnowsTheWayBack) {
    replaceByBlank(Dialogs::PopupInviteFriends);
    Showroom::joinFriends(LEVEL);
    open();
    DialogManager::showDialog(Dialogs::PopupLevelExit);

    Showroom::setOnline(false);
    click("BtnInviteGreen");
    step(4000);
    EXPECT_TRUE(canTouch("BtnPlay"));

    Showroom::setOnline();
    click("BtnInviteGreen");
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupInviteFriends);
    const DialogRequest back = openData<InviteFriendsData>().opener;
    EXPECT_EQ(back.id, Dialogs::PopupLevelStart);
    EXPECT_EQ(back.record<LevelStartData>()->id, LEVEL);
}

TEST_F(FriendsPanel, ALoginThatFailsGivesTheButtonsBack) {
    Showroom::setOnline();
    open();
    EXPECT_FALSE(isSeen("BtnInviteGreen"));
    click("BtnEnterBlue");
    step(30'000);
    takeErrors();
    EXPECT_TRUE(canTouch("BtnPlay"));
}

TEST_F(FriendsPanel, FollowsALoginThatComesOrGoesByItself) {
    Showroom::joinFriends(LEVEL);
    open();
    Showroom::changeNetwork(CurrentNetwork::NO);
    EXPECT_TRUE(canTouch("BtnEnterBlue"));
    EXPECT_FALSE(isSeen("PanelSocial")) << "a life would reach nobody";

    Showroom::joinFriends(LEVEL);
    Showroom::changeNetwork(CurrentNetwork::FBMOBILE);
    EXPECT_TRUE(canTouch("BtnInviteGreen") && isSeen("IconSendHeartTop"));
    EXPECT_FALSE(isSeen("BtnEnterBlue"));
}

TEST_F(FriendsPanel, ALevelThatTheNewPlayerHasNotReachedCannotBeStarted) {
    for (const auto& start : {Dialogs::PopupLevelStart, Dialogs::PopupLevelStartBoss}) {
        Showroom::joinFriends(LEVEL);
        Showroom::changeUser({{"mirel_level", 1018}});
        show(start({.id = LEVEL}));
        Showroom::changeUser({{"mirel_level", 1002}});
        Showroom::changeNetwork(CurrentNetwork::NO);
        settle();
        EXPECT_FALSE(openDialog());
    }
}

/// Stands over a lost level.
class Loss : public DialogOf<LevelLossData, FriendsDialog> {
public:
    Loss() : DialogOf({.pack = DialogPacks::LEVEL, .node = "PopupLevelLossV"}, {.loginLeavesLevel = true}) {}

private:
    int levelId() override { return LEVEL; }
    void onClose() override { hideThen(data().quit); }
};

using Login = kit::GameTest;

TEST_F(Login, OverALostLevelLeavesItForTheMainMap) {
    services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                    "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
    ASSERT_TRUE(start({.user = Value::object({{"isSplashShowed", true}, {"mirel_level", 1002}})}));
    kit::stepToFirstScreen();
    kit::FakeNetwork::install("77");
    DialogManager::addRows({DialogRow::of<Loss>(Dialogs::PopupLevelLoss)});
    std::vector<bool> quitsToMainMap;
    ASSERT_TRUE(Showroom::show(
        Dialogs::PopupLevelLoss({.quit = [&] { quitsToMainMap.push_back(screenState().needShowMainScreen); }})));
    kit::tap("BtnEnterBlue");
    step(20'000);
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_THAT(quitsToMainMap, ElementsAre(true));
}

} // namespace
} // namespace game
