/*
 * Checks the engine's outside services against answers written in JSON, without any real store or
 * network. script() hands over the answers, watch() turns the end of a promise into a line of text
 * with its time, and step() moves the clock on until the answers fall due. Comparing the whole
 * list of lines then checks outcome, moment and order together. Where needed, the log of calls
 * shows what was asked for.
 */
#include "engine/services/Services.h"

#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/services/Billing.h"
#include "engine/services/Games.h"
#include "engine/services/Ids.h"
#include "engine/services/Notifications.h"
#include "engine/services/Social.h"
#include "engine/services/Video.h"
#include "engine/services/Web.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"

using namespace eng;
using testing::ElementsAre;

namespace {

class ServicesTest : public kit::EngineTest {
protected:
    static void script(const char* json) { services().script(parseJson(json)); }

    /// Notes the end of a promise with its time: "500 Cancel".
    template <class T, class Describe>
    void watch(const Promise<T>& promise, Describe describe) {
        // The promise may end long after watch() has returned, so describe is copied into the
        // handler. A failure is noted by its text.
        promise.then([=, this](const auto& result) { note(describe(result)); },
                     [this](const std::string& failure) { note(failure); });
    }
    template <class T>
    void watch(const Promise<T>& promise) {
        watch(promise, [](const auto&) { return "ok"; });
    }
    void note(const std::string& what) { heard.push_back(std::to_string(nowMs()) + " " + what); }

    std::vector<std::string> heard;
};

TEST_F(ServicesTest, WithoutAScriptEverythingIsRefusedInTheNextTurn) {
    EXPECT_FALSE(services().billing().available() || services().social().supported() || services().web().supported() ||
                 services().notifications().supported() || services().video().available("any"));
    watch(services().billing().purchase("coins", ""));
    watch(services().social().login({}));
    watch(services().video().show("any"));
    watch(services().games().signIn());
    watch(services().ids().device());
    services().web().on(Web::ERROR, nullptr, [this] { note("error"); });
    services().web().open("https://example.org");
    // Nothing may be reported while the calls are still being made; the refusals come together in
    // the next turn, in the order of the calls.
    EXPECT_THAT(heard, ElementsAre());
    step(0);
    EXPECT_THAT(heard, ElementsAre("0 Unavailable", "0 Unsupported", "0 Disabled", "0 Unsupported", "0 Unsupported",
                                   "0 error"));
}

TEST_F(ServicesTest, PurchasesTakeTheAnswersInTurnAndOneAtATime) {
    script(R"({"billing.purchase": [{"after": 500, "fail": "Cancel"}, {"after": 900, "ok": {"token": "t1"}},
                                    {"never": true}]})");
    const auto buy = [this] {
        const Promise<Purchase> promise = services().billing().purchase("coins", "p");
        watch(promise, [](const Purchase& bought) { return bought.id + " " + bought.token; });
        return promise;
    };
    // The first purchase is cancelled at 500. Its failure handler buys again and takes the second
    // answer, due 900 later at 1400, and that success starts a purchase which never ends.
    buy().then(nullptr, [&] { buy().then([&] { buy(); }); });
    // Made while the first is still open, this one is refused as Busy and uses up no answer, but
    // it does count among the four calls in the log.
    buy();
    step(60000);
    EXPECT_THAT(heard, ElementsAre("0 Busy", "500 Cancel", "1400 coins t1"));
    ASSERT_EQ(services().log().size(), 4u);
    EXPECT_EQ(services().log()[0].arguments, Value::list({"coins", "p"}));
}

TEST_F(ServicesTest, TheStoreKnowsItsProductsAndWhatIsNotConsumed) {
    script(R"({"billing.details": [{"ok": [{"id": "a", "price": "0.99"}, {"id": "b"}]}],
               "billing.purchase": [{"ok": {"token": "new"}}], "billing.consume": [{"ok": null}],
               "billing.owned": [{"ok": [{"token": "old"}]}]})");
    const auto tokens = [](const std::vector<Purchase>& owned) {
        std::string all;
        for (const Purchase& one : owned)
            all += one.token + ";";
        return all;
    };
    Billing& billing = services().billing();
    // The store knows a and b, and a and c are asked for, so just a comes back.
    watch(billing.details({"a", "c"}), [](const auto& found) { return found.size() == 1 ? found[0].price : ""; });
    billing.purchase("a", "");
    watch(billing.owned(), tokens);
    billing.consume("old");
    // By now the purchase has added its token to the scripted one and consume() has removed the
    // old one, so the two calls of owned() differ although all the answers come in one turn.
    watch(billing.owned(), tokens);
    step(0);
    EXPECT_THAT(heard, ElementsAre("0 0.99", "0 old;new;", "0 new;"));
}

TEST_F(ServicesTest, GraphCallsThatOvertakeEachOtherGetTheirOwnAnswers) {
    // Answers belong to calls by the order of asking, not of arriving: the first path gets the
    // reply due at 30 and the second the failure due at 10.
    script(R"({"social.graph": [{"after": 30, "ok": {"object": {"id": 1}}}, {"after": 10, "fail": {"code": 190}}]})");
    for (const char* path : {"me", "me/friends"})
        watch(services().social().graph(path, "GET", {}, ""), [](const auto& reply) { return reply.text; });
    step(100);
    EXPECT_THAT(heard, ElementsAre(R"(10 {"code":190})", R"(30 {"id":1})"));
}

TEST_F(ServicesTest, AScriptFileBringsFactsAndEvents) {
    kit::putFile("script.json", R"({"facts": {"language": "ru", "reachable": false}, "events": [
        {"at": 5000, "name": "video.change"}, {"at": 20, "name": "notifications.resumed", "data": {"id": 3}}]})");
    restart({.backend = Backend::Null, .servicesFile = config().storageDir + "/script.json"});
    app().on(App::NETWORK_CHANGE, nullptr, [this] { note("network"); });
    step(10);
    services().video().on(Video::CHANGE, nullptr, [this] { note("video"); });
    services().notifications().on(Notifications::RESUMED, nullptr,
                                  [this](Event& event) { note(std::to_string(event.dataAs<Notification>()->id)); });
    EXPECT_EQ(services().device().language, "ru");
    // Brings the clock to 6000, past both scripted events, whose times count from the restart.
    step(5990);
    services().setFact("reachable", true);
    // The fact already has this value, so no second event may follow.
    services().setFact("reachable", true);
    step(0);
    EXPECT_THAT(heard, ElementsAre("20 3", "5000 video", "6000 network"));
}

TEST_F(ServicesTest, ANotificationReplacesThatOfItsId) {
    Notifications& notifications = services().notifications();
    notifications.schedule(1, 60, "first", {});
    notifications.schedule(2, 60, "other", {});
    // Takes the place of the first one with id 1 instead of standing beside it.
    notifications.schedule(1, 90, "second", {});
    notifications.cancel(2);
    EXPECT_THAT(notifications.scheduled(), ElementsAre(testing::Field(&Notification::text, "second")));
}

TEST_F(ServicesTest, OnlyTheLatestPageOfAnOpenViewReports) {
    script(R"({"web.open": [{"after": 10, "ok": true}]})");
    Web& web = services().web();
    web.on(Web::LOCATION, nullptr, [this](Event& event) { note(*event.dataAs<std::string>()); });
    web.open("first");
    // Replaces the first page before its answer is due, so at 10 a single location is reported,
    // the second.
    web.open("second");
    step(10);
    web.open("third");
    web.close();
    step(10);
    web.on(Web::ERROR, nullptr, [this] { note("no view"); });
    // With the view closed there is nothing to load into, which raises the error in the next turn.
    // The third page stays silent because it was closed before its answer.
    web.load("fourth");
    step(0);
    EXPECT_THAT(heard, ElementsAre("10 second", "20 no view"));
}

TEST_F(ServicesTest, OnlyFourKindsOfAddressAreOpened) {
    for (const char* address : {"https://a/b", "HTTP://a", "mailto:a@b", "market://details?id=a"})
        EXPECT_TRUE(openUrl(address)) << address;
    // Besides other schemes and missing ones, a leading space and a line break within an address
    // are refused. The scheme's case does not matter, as the capitals above show.
    for (const char* address : {"", "http", "file:///etc/passwd", "--help", " http://a", "http://a\nb"})
        EXPECT_FALSE(openUrl(address)) << address;
    // The four accepted addresses alone reach the log, so a refusal happens before the call is
    // made.
    EXPECT_EQ(services().log().size(), 4u);
}

} // namespace
