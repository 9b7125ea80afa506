#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/Outcome.h"
#include "core/net/SequentialLoader.h"
#include "core/net/SimpleLoader.h"
#include "engine/net/Http.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf, testing::ElementsAre, testing::Field, testing::HasSubstr, testing::Not, testing::StartsWith;
using Loaders = kit::EngineTest;
using Timeouts = kit::EngineTest;

const std::string SERVER = "https://server.test/";

TEST_F(Loaders, OnlyAGoodBodyResolves) {
    struct Case {
        HttpReply reply;
        bool checkData;
        const char* outcome;
    };
    const Case cases[] = {
        {{.body = toBytes("Error")}, true, "ok Error"},
        {{.body = toBytes("error")}, true, "failed Data Error"},
        {{}, true, "failed Data Empty"},
        {{}, false, "ok "},
        {{.status = 502, .body = toBytes("<html>")}, false, "failed Network Error "},
        {{.afterMs = 501, .body = toBytes("late")}, true, "failed Timeout"},
    };
    for (const Case& test : cases) {
        http().route(SERVER, test.reply);
        const Outcome outcome = SimpleLoader::load(SERVER, Value(), "post", 500, test.checkData);
        step(1000);
        EXPECT_THAT(outcome.text(), StartsWith(test.outcome));
    }
}

TEST_F(Loaders, SendFormsAndReadyRequestsButLogNoSecrets) {
    http().route("https://", HttpReply{.afterMs = 20'000, .body = toBytes(R"({"session_key":"hush"})")});
    const Outcome form =
        SimpleLoader::load("https://me:hush@server.test/api?t=hush", Value::object({{"receipt", "hush"}}));
    const auto ready = make<HttpRequest>(SERVER + "ready");
    ready->method = "PUT";
    SimpleLoader::load("", ready, "");
    step(21'000);

    EXPECT_EQ(form.text(), R"(ok {"session_key":"hush"})");
    ASSERT_EQ(http().log().size(), 2u);
    EXPECT_EQ(http().log()[0].body, "receipt=hush");
    EXPECT_EQ(http().log()[1].method + " " + http().log()[1].url, "PUT " + SERVER + "ready");
    EXPECT_THAT(Log::getLoggerData().log, AllOf(HasSubstr("Request #1 Start URL https://server.test/api\n"),
                                                HasSubstr("status 200 size 22"), Not(HasSubstr("hush"))));
}

TEST_F(Loaders, TheQueueSendsEachRequestOnceAndInOrder) {
    http().route(SERVER, HttpReply{.afterMs = 100, .body = toBytes("fine")});
    http().route(SERVER + "a", HttpReply{.afterMs = 100, .status = 500});
    const auto load = [](const char* path) { return SequentialLoader::load(SERVER + path, Value()); };
    const Outcome first = load("a");
    load("b").then([&] { load("c"); }); // from a handler, just when the queue has run empty
    step(50);
    EXPECT_EQ(SequentialLoader::length(), 2);
    EXPECT_EQ(http().log().size(), 1u);
    step(1000);

    EXPECT_THAT(first.text(), StartsWith("failed Network Error"));
    EXPECT_THAT(http().log(), ElementsAre(Field(&HttpCall::url, SERVER + "a"), Field(&HttpCall::url, SERVER + "b"),
                                          Field(&HttpCall::url, SERVER + "c")));
    EXPECT_EQ(SequentialLoader::length(), 0);

    const auto made = make<HttpRequest>(SERVER + "made");
    made->body = "as it is";
    const Outcome last = SequentialLoader::load("", made, "PUT");
    step(200);
    EXPECT_EQ(last.text(), "ok fine");
    EXPECT_EQ(http().log().back().method + " " + http().log().back().body, "PUT as it is");
}

TEST_F(Timeouts, APauseGrantsTheWholeTimeAgain) {
    const DeferredTimeout<int> deferred(10'000, "too slow");
    const Outcome outcome = deferred.promise();
    step(9000);
    deferred.pauseTimeout();
    step(60'000);
    deferred.continueTimeout();
    step(9999);
    EXPECT_EQ(outcome.text(), "pending");
    step(1);
    EXPECT_EQ(outcome.text(), "failed too slow");
}

TEST_F(Timeouts, ACheckExtendsTheTimeUntilItRefusesOrFails) {
    int asked = 0;
    const DeferredTimeout<int> patient(100);
    patient.setTimeoutCheckRestart([&] { return ++asked < 3; });
    const DeferredTimeout<> broken(100);
    broken.setTimeoutCheckRestart([]() -> bool { throw Error("check"); });
    step(299);
    EXPECT_TRUE(broken.settled());
    EXPECT_FALSE(patient.settled());
    step(1);
    EXPECT_TRUE(patient.settled());
}

TEST_F(Timeouts, OnlyAnArmedOneRejects) {
    const Outcome forgotten = DeferredTimeout<int>(0).promise();
    const DeferredTimeout<int> cleared(100);
    cleared.pauseTimeout();
    cleared.clearTimeout();
    cleared.continueTimeout();
    const DeferredTimeout<> resolved(100);
    resolved.setTimeoutCheckRestart([] { return ADD_FAILURE(), false; });
    resolved.resolve();
    resolved.setTimeout(10);
    step(1000);
    EXPECT_EQ(forgotten.text(), "failed Timeout Error");
    EXPECT_FALSE(cleared.settled());
}

} // namespace
} // namespace game
