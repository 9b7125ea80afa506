// Asking for lives, and inviting.
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "friends/FriendsTest.h"
#include "player/catalog/ShopListItems.h"
#include "social/friends/FriendsAllList.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/UserIdSelector.h"
#include "state/ServerClock.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Kind = FriendRequest;

constexpr const char* SEND = "Button3Green2";

class Picking : public FriendsTest {
protected:
    static const Ids& ticked() { return UserIdSelector::instance().getSelected(); }
    static Sprite& allBox() { return dynamic_cast<Sprite&>(*DialogManager::currentDialog()->findNode("CheckBox")); }
    static bool allAreTicked() { return allBox().at(1)->visible(); }
    static double placeOf(const char* cell) { return nodeAt(cell).y() * 1000 + nodeAt(cell).x(); }
    static void sendAndWait() {
        click(SEND);
        step(500);
        settle();
    }
};

class AskForLives : public Picking {
protected:
    void ask(int friends, const char* network = CurrentNetwork::FBMOBILE) {
        Showroom::changeUser({{"life", 0}, {"life_time", ServerClock::getUnixTime()}});
        logIn(friends);
        CurrentNetwork::setNetwork(network);
        replaceByBlank(Dialogs::PopupBuyLifes);
        show(Dialogs::PopupAskLifes({.dialog = Dialogs::PopupBuyLifes}));
    }
};

TEST_F(AskForLives, TicksAllWhoMayBeAskedAndAsksThem) {
    locks.addToLock("1", Kind::FRIEND_REQUEST_LIFE);
    locks.addToLock("2", Kind::FRIEND_REQUEST_INVITE);
    ask(4);
    EXPECT_THAT(ticked(), ElementsAre("3", "4"));
    EXPECT_FALSE(canTouch("Friend1") || canTouch("Friend2"));
    EXPECT_LT(placeOf("Friend2"), placeOf("Friend3"));
    EXPECT_GT(placeOf("Friend1"), placeOf("Friend4"));

    kit::tap(&nodeAt("Friend3.CheckBox"));
    EXPECT_THAT(ticked(), ElementsAre("4"));
    EXPECT_FALSE(allAreTicked());
    kit::tap(&allBox());
    EXPECT_TRUE(allAreTicked());

    sendAndWait();
    EXPECT_THAT(requests(), ElementsAre(Value::list({"4", "3"})));
    EXPECT_TRUE(locks.isLocked("3", Kind::FRIEND_REQUEST_LIFE));
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    EXPECT_THAT(ticked(), IsEmpty());
}

TEST_F(AskForLives, StaysWithoutTheInternetButClosesAfterACancel) {
    ask(2);
    goOffline();
    sendAndWait();
    EXPECT_EQ(openDialog(), Dialogs::PopupAskLifes);
    takeErrors();

    servers.mendAll();
    script("social.request", R"([{"fail": "Cancel"}])");
    sendAndWait();
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    EXPECT_FALSE(locks.isLocked("1"));
}

TEST_F(AskForLives, ClosesWhenTheLivesAreFullAlsoDuringItsSlide) {
    ask(2);
    Connection::addLives(5);
    step(100);
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);

    DialogManager::hideCurrentDialogs(true);
    settle();
    Showroom::changeUser({{"life", 0}, {"life_time", ServerClock::getUnixTime()}});
    DialogManager::showDialog(Dialogs::PopupAskLifes({.dialog = Dialogs::PopupBuyLifes}));
    ASSERT_TRUE(stepUntil([] { return kit::findNode(SEND); }, 2000));
    Connection::addLives(5);
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    EXPECT_TRUE(DialogManager::isQueueEmpty());
}

TEST_F(AskForLives, OffFacebookATapAsksThatFriendAtOnce) {
    ask(2, CurrentNetwork::OKMOBILE);
    EXPECT_FALSE(isSeen(SEND));
    kit::tap(&nodeAt("Friend2"));
    step(500);
    EXPECT_THAT(requests(), ElementsAre(Value::list({"2"})));
    EXPECT_THAT(ticked(), IsEmpty());
    EXPECT_TRUE(canTouch("Friend1") && !canTouch("Friend2"));
}

TEST_F(AskForLives, ASwipeTurnsThePageAndPicksNobody) {
    ask(12);
    kit::drag(&nodeAt("Friend7"), &nodeAt("Friend1"));
    step(1000);
    EXPECT_EQ(ticked().size(), 12u);
    click("Friend12");
    EXPECT_EQ(ticked().size(), 11u);
}

using Invite = Picking;

TEST_F(Invite, ListsThoseWithALockLastAndLocksWhomItReaches) {
    locks.addToLock("2", Kind::FRIEND_REQUEST_INVITE);
    locks.addToLock("3", Kind::FRIEND_REQUEST_LIFE);
    logIn(1, 5);
    FriendsManager::instance().getFriendById("4")->first_name = "Ёкатерина-Мария 1";
    show(Dialogs::PopupInviteFriends);
    EXPECT_EQ(text("Friend4.tfName"), "Ёкатерина-Ма...");
    EXPECT_THAT(ticked(), ElementsAre("4", "5", "6", "3"));
    EXPECT_FALSE(canTouch("Friend2"));

    kit::tap(&allBox());
    EXPECT_FALSE(canTouch(SEND));
    kit::tap(&allBox());
    click("Friend5");
    EXPECT_FALSE(allAreTicked());

    script("social.request", R"([{"ok": {"to": ["4", "3"]}}])");
    sendAndWait();
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(locks.countOfLockedById(Kind::FRIEND_REQUEST_INVITE), 4) << "the server locks all who were offered";
    EXPECT_EQ(servers.account("4")["mail"][0]["value"], "5");
    EXPECT_FALSE(servers.account("6").has("mail"));
}

TEST_F(Invite, StaysAfterACancelAndLocksAlsoWhenItWasClosedMeanwhile) {
    logIn(0, 60);
    show(Dialogs::PopupInviteFriends);
    script("social.request", R"([{"fail": "Cancel"}, {"after": 3000, "ok": {}}])");
    sendAndWait();
    EXPECT_EQ(requests().at(0).size(), 50u);
    EXPECT_EQ(openDialog(), Dialogs::PopupInviteFriends);
    EXPECT_FALSE(locks.isLocked("1"));

    click("Friend1");
    sendAndWait();
    click("BtnCloseViolet");
    servers.fail(kit::Service::GameServer, kit::Fault::Silence);
    step(3000);
    EXPECT_TRUE(locks.isLocked("1"));
}

TEST_F(Invite, ClosesWithTheLoginWhoseFriendsItLists) {
    logIn(0, 2);
    show(Dialogs::PopupInviteFriends);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED_CANCEL));
    EXPECT_TRUE(canTouch(SEND)) << "a login to another network was given up";
    CurrentNetwork::setNetwork(CurrentNetwork::NO);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED_CANCEL));
    settle();
    EXPECT_FALSE(openDialog());
}

TEST_F(Invite, BringsBackItsOpenerAndAWinDialogFirst) {
    logIn(1);
    const std::pair<DialogRequest, DialogId> CASES[] = {{Dialogs::PopupLevelWin({}), Dialogs::PopupLevelWin},
                                                        {Dialogs::PopupLevelStart({}), Dialogs::PopupRateApp}};
    replaceByBlank(Dialogs::PopupRateApp);
    for (const auto& [opener, next] : CASES) {
        replaceByBlank(opener.id);
        DialogManager::showDialog(Dialogs::PopupInviteFriends({.opener = opener}));
        DialogManager::showDialog(Dialogs::PopupRateApp);
        settle();
        EXPECT_FALSE(canTouch(SEND)) << "there is nobody to invite";
        pressBack();
        settle();
        EXPECT_EQ(openDialog(), next);
        EXPECT_TRUE(DialogManager::isPending(opener.id));
        DialogManager::clearQueue();
        DialogManager::hideCurrentDialogs(true);
        settle();
    }
}

TEST_F(Invite, BringsBackItsOpenerWhenItIsClosedBeforeItHasLoaded) {
    logIn(1);
    replaceByBlank(Dialogs::PopupLevelLoss);
    DialogManager::showDialog(Dialogs::PopupInviteFriends({.opener = Dialogs::PopupLevelLoss({})}));
    pressBack();
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelLoss);
}

TEST_F(Invite, AGiftOnSaleGoesToNoMoreFriendsThanItsLimitAllows) {
    locks.addToLock("4", Kind::FRIEND_ACCEPTED_INVITATION);
    logIn(0, 4);
    ShopListItems::initList({parseJson(R"({"id": 17, "type": "level", "price": 9, "action_left_time": 600,
                                           "action_limit_buy": 3, "buy_count": 1})")});
    show(Dialogs::PopupInviteFriends({.gift = 17}));
    EXPECT_THAT(ticked(), ElementsAre("1", "2"));
    EXPECT_FALSE(canTouch("Friend3"));
    click("Friend1");
    EXPECT_TRUE(canTouch("Friend4")) << "who has joined can still get a gift";
    click("Friend3");
    EXPECT_FALSE(canTouch("Friend1"));
    sendAndWait();
    EXPECT_EQ(servers.account("3")["mail"][0]["request_id"], Kind::PAID_GIFT_FROM_FRIEND);
}

TEST_F(Invite, FromThePanelThoseWhoPlayGetCoinsInstead) {
    logIn(0, 3);
    FriendsAllList::setAllFriends(FriendsManager::instance().allFriends());
    FriendsAppList::setAppFriends({"2"});
    show(Dialogs::PopupInviteFriends({.needPostDialog = true, .isFromLeftFriendPanel = true}));
    sendAndWait();
    EXPECT_EQ(servers.account("2")["mail"][0]["request_id"], Kind::FRIEND_REQUEST_COIN);
    EXPECT_EQ(servers.account("3")["mail"][0]["request_id"], Kind::FRIEND_REQUEST_INVITE);
    EXPECT_EQ(openDialog(), Dialogs::PopupMail);
}

} // namespace
} // namespace game
