#include "friends/FriendsTest.h"
#include "friends/mail/MailItemRenderer.h"
#include "friends/mail/MailWording.h"
#include "player/saves/Accounts.h"
#include "social/mail/UserMail.h"
#include "state/ServerClock.h"

namespace game {
namespace {

using kit::Fault;
using kit::Service;
using testing::ElementsAre;
using testing::IsEmpty;
using Kind = FriendRequest;

class Mail : public FriendsTest {
protected:
    /// The letters have the kinds, and come from the friends "1", "2"….
    void open(const std::vector<int>& kinds, int lives = 2, int seconds = 3000) {
        Value letters = Value::list();
        for (const int kind : kinds)
            letters.push(Value::object({{"user_id", std::to_string(letters.size() + 1)},
                                        {"request_id", kind},
                                        {"value", "1"},
                                        {"exp_time", ServerClock::getUnixTime() + seconds}}));
        servers.setAccount(ME, Value::object({{"mail", letters}}));
        Showroom::changeUser({{"life", lives}, {"life_time", ServerClock::getUnixTime()}});
        logIn(8);
        servers.forgetCalls();
        show(Dialogs::PopupMail);
    }

    static std::vector<DisplayObject*> rows() {
        std::vector<DisplayObject*> found;
        const std::function<void(DisplayObject&)> search = [&](DisplayObject& node) {
            if (dynamic_cast<MailItemRenderer*>(&node))
                found.push_back(&node);
            else if (auto* group = dynamic_cast<Sprite*>(&node))
                for (DisplayObject* child : group->children())
                    search(*child);
        };
        search(nodeAt("ContainerItems"));
        return found;
    }
    static bool canAnswer(size_t row, const char* button = "BtnOkMail") {
        return kit::reachable(&kit::node(button, rows().at(row)));
    }
    static void answer(size_t row, const char* button = "BtnOkMail") { kit::tap(&kit::node(button, rows().at(row))); }
    Ids commands() const { return servers.names(Service::GameServer); }
};

TEST_F(Mail, AsksAPlayerWithoutANetworkToLogIn) {
    show(Dialogs::PopupMail);
    EXPECT_TRUE(isSeen("tfSocialLogin") && canTouch("BtnLogin"));
    EXPECT_FALSE(isSeen("tfNoMail"));
}

TEST_F(Mail, FollowsALoginThatComesOrGoesByItself) {
    open({Kind::FRIEND_REQUEST_COIN});
    Showroom::changeNetwork(CurrentNetwork::NO);
    EXPECT_THAT(rows(), IsEmpty());
    EXPECT_TRUE(canTouch("BtnLogin"));
    EXPECT_FALSE(isSeen("tfNoMail"));

    logIn(8);
    Showroom::changeNetwork(CurrentNetwork::FBMOBILE);
    step(300);
    EXPECT_TRUE(canAnswer(0));
    EXPECT_FALSE(isSeen("BtnLogin"));
}

TEST_F(Mail, WhatIsAcceptedIsCreditedOnceAndGoes) {
    open({Kind::FRIEND_REQUEST_SEND_LIFE, Kind::FRIEND_REQUEST_COIN, 1004});
    ASSERT_EQ(rows().size(), 2u);
    EXPECT_FALSE(isSeen("BtnLogin") || isSeen("tfNoMail"));
    servers.setLatency(300);
    answer(0);
    answer(1);
    // The first reply has made the rows anew, and the second answer is still under way.
    ASSERT_TRUE(stepUntil([] { return player().life() == 3; }, 2000));
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_FALSE(canAnswer(0));
    step(1000);
    EXPECT_EQ(player().coins(), Showroom::COINS + 1);
    EXPECT_THAT(commands(), ElementsAre("accept", "accept"));
    EXPECT_THAT(rows(), IsEmpty());
    EXPECT_TRUE(isSeen("tfNoMail"));
}

TEST_F(Mail, ALifeWaitsUntilThereIsRoomForIt) {
    open({Kind::FRIEND_REQUEST_SEND_LIFE, Kind::FRIEND_SEND_LIFE_THANKS}, 5);
    EXPECT_FALSE(canAnswer(0) || canAnswer(1));
    Showroom::changeUser({{"life", 4}, {"life_time", ServerClock::getUnixTime()}});
    step(100);
    EXPECT_TRUE(canAnswer(0));
    EXPECT_FALSE(canAnswer(1));
}

TEST_F(Mail, TheLastRoomForALifeIsKeptForTheOneOnItsWay) {
    open({Kind::FRIEND_REQUEST_SEND_LIFE, Kind::FRIEND_REQUEST_SEND_LIFE}, 4);
    servers.fail(Service::GameServer, Fault::Silence);
    answer(0);
    step(1000);
    EXPECT_FALSE(canAnswer(1));
    step(40'000);
    EXPECT_TRUE(canAnswer(0) && canAnswer(1)) << "it has come to nothing";
    takeErrors();
}

TEST_F(Mail, HelpOnALevelCountsOnlyWhenTheServerHasTakenIt) {
    open({Kind::FRIEND_HELP_JAMMED});
    for (const Service broken : {Service::Ping, Service::GameServer}) {
        servers.fail(broken, Fault::Down);
        answer(0);
        step(40'000);
        servers.mendAll();
        EXPECT_FALSE(player().acceptedJammedHelp);
        ASSERT_TRUE(canAnswer(0));
    }
    takeErrors();
    servers.setLatency(1000);
    answer(0);
    click("BtnCloseViolet");
    step(3000);
    EXPECT_TRUE(player().acceptedJammedHelp);
    EXPECT_EQ(player().acceptedJammedLevel, player().level());
    EXPECT_EQ(UserMail::hasMail(), 0);
}

TEST_F(Mail, ARequestForALifeStaysUntilTheLifeHasGoneOut) {
    open({Kind::FRIEND_REQUEST_LIFE, Kind::FRIEND_REQUEST_COIN});
    script("social.request", R"([{"fail": "Cancel"}, {"ok": {"request": "r"}}])");
    answer(0, "BtnSendLifeMail");
    step(500);
    EXPECT_THAT(commands(), IsEmpty());

    answer(0, "BtnSendLifeMail");
    step(500);
    EXPECT_THAT(commands(), ElementsAre("accept", "request_friends", "addLock"));
    EXPECT_TRUE(locks.isLocked("1", Kind::FRIEND_REQUEST_SEND_LIFE));
    EXPECT_EQ(servers.account("1")["mail"][0]["request_id"], Kind::FRIEND_REQUEST_SEND_LIFE);
    ASSERT_EQ(rows().size(), 1u);

    // The reply has replaced the other letter's entry, and its row counts down all the same.
    const std::string before = text("tfMailTimer");
    step(2000);
    EXPECT_NE(text("tfMailTimer"), before);
}

TEST_F(Mail, ALetterIsNotAnsweredByWhoeverHasLoggedInMeanwhile) {
    open({Kind::FRIEND_REQUEST_COIN});
    Accounts::enter(ME);
    servers.setLatency(1000);
    answer(0);
    Accounts::enter("88");
    step(5000);
    EXPECT_THAT(commands(), IsEmpty());
}

TEST_F(Mail, ShowsFourLettersAPageUntilTheyRunOut) {
    open(std::vector<int>(6, Kind::FRIEND_REQUEST_COIN), 2, 10);
    EXPECT_EQ(rows().size(), 4u);
    kit::drag(rows()[3], rows()[0]);
    step(1000);
    EXPECT_TRUE(canAnswer(5));
    answer(5);
    step(1000);
    EXPECT_TRUE(canAnswer(4)) << "the page has turned back";
    step(10'000);
    EXPECT_THAT(rows(), IsEmpty());
}

TEST_F(Mail, GiftsAreOneRowFromTheThirdLevelOn) {
    Showroom::changeUser({{"mirel_level", 1002}});
    open(std::vector<int>(3, Kind::FRIEND_REQUEST_SEND_GIFT));
    EXPECT_THAT(rows(), IsEmpty());
    EXPECT_EQ(MailWording::of(*UserMail::getInMail().at(0), "Ann").description,
              "3 gifts for you, one of them from Ann!");
}

} // namespace
} // namespace game
