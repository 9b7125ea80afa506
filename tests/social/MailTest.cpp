#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/util/Printable.h"
#include "engine/formats/Json.h"
#include "kit/EngineTest.h"
#include "kit/FakeNetwork.h"
#include "social/friends/FriendsManager.h"
#include "social/mail/UserMail.h"
#include "state/ServerClock.h"

namespace {

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

struct Mail : kit::EngineTest {
    struct Request {
        const char* sender;
        int kind;
        int away = 0;
        int secondsLeft = 600;
    };

    Mail() {
        for (const char* id : {"A", "B", "C"})
            FriendsManager::instance().addAppFriend(kit::person(id));
        EventManager::add(GameEvent::UPDATE_MAIL_COUNT, nullptr, [this] { ++counted; });
    }

    /// Each request's value is its place in the server's list.
    static void receive(std::initializer_list<Request> requests) {
        Value records = Value::list();
        for (const Request& request : requests)
            records.push(Value::object({{"user_id", request.sender},
                                        {"request_id", std::to_string(request.kind)},
                                        {"value", records.size()},
                                        {"last_days_visit", request.away},
                                        {"exp_time", ServerClock::getUnixTime() + request.secondsLeft}}));
        UserMail::setInMail(records);
    }

    /// "kind: sender and value, ..."
    static std::vector<std::string> rows() {
        std::vector<std::string> rows;
        for (const auto& entry : UserMail::getInMail()) {
            rows.push_back(concat(entry->request_id, ": ", entry->user_id, entry->value));
            for (const MailRecord& later : entry->users())
                rows.back() += " " + later.user_id + later.value;
        }
        return rows;
    }

    int counted = 0;
};

TEST_F(Mail, GiftsShareOneRowWithTheirSendersInTheOrderOfTexts) {
    receive({{"A", 1010, 3}, {"B", 1010, 12}, {"C", 1010, 7}});
    EXPECT_THAT(rows(), ElementsAre("1010: C2 A0 B1"));
    EXPECT_EQ(UserMail::hasMail(), 3);
}

TEST_F(Mail, LivesHaveARowForEachSenderWhoseLastRequestCounts) {
    receive({{"A", 5}, {"B", 5}, {"A", 6}, {"A", 8}, {"A", 5}});
    EXPECT_THAT(rows(), ElementsAre("5: A4", "5: B1", "6: A2", "8: A3"));
}

TEST_F(Mail, StrangersInvitationsAndWhatHasRunOutAreDropped) {
    receive({{"X", 5}, {"A", 11}, {"A", 1011}, {"A", 7, 0, -5}, {"A", 6, 0, 0}, {"B", 12, 0, -5}});
    step(60'000);
    EXPECT_THAT(rows(), ElementsAre("12: B5"));
}

TEST_F(Mail, AnEntryCountsDownInItsRowAndDeletesItself) {
    int deleted = 0;
    EventManager::add(UserMail::MAIL_DELETED, nullptr, [&] { ++deleted; });
    receive({{"A", 5, 0, 5}, {"B", 5}});
    auto field = make<TextField>(100, 20, "", "any");
    UserMail::getInMail()[0]->setTimeTf(field);
    step(1000);
    EXPECT_EQ(field->text(), UserMail::getInMail()[0]->timerText());

    field = nullptr; // the row has gone without a word
    step(3999);
    EXPECT_EQ(UserMail::hasMail(), 2);
    step(1);
    EXPECT_THAT(rows(), ElementsAre("5: B1"));
    EXPECT_EQ(deleted, 1);
    EXPECT_EQ(counted, 2);
}

TEST_F(Mail, EntriesThatWereReplacedOrDeletedStopCounting) {
    receive({{"A", 5, 0, 2}, {"B", 5, 0, 2}});
    const auto kept = UserMail::getInMail();
    UserMail::delMail(*kept[0]);
    EXPECT_EQ(counted, 1);
    receive({{"C", 5}});
    UserMail::delMail(*kept[1]);
    step(5000);
    EXPECT_THAT(rows(), ElementsAre("5: C0"));
    EXPECT_EQ(counted, 2);
}

TEST_F(Mail, WhatIsNoListOfRequestsEmptiesIt) {
    for (const char* reply : {"[]", "null", "false", R"("mail")", R"({"user_id": "A"})", R"([null, 5, [], {}])",
                              R"([{"user_id": "A", "request_id": 5}])"}) {
        receive({{"A", 5}});
        counted = 0;
        UserMail::setInMail(parseJson(reply));
        EXPECT_THAT(rows(), IsEmpty()) << reply;
        EXPECT_EQ(counted, 1);
    }
}

} // namespace
