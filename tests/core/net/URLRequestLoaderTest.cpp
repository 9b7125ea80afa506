/*
 * Runs the start-up loader against scripted replies on a simulated clock. A case builds a loader,
 * calls load() and steps time, then reads either the request log, the recorded callbacks or the
 * uncaught errors. Together the tests fix the address sent, the moment a request ends and what
 * becomes of a failure without an error callback.
 */
#include "core/net/URLRequestLoader.h"

#include "core/config/IpManager.h"
#include "engine/net/Http.h"
#include "engine/net/HttpEvent.h"
#include "kit/EngineTest.h"

namespace game {
namespace {

using namespace testing;
using StartUpRequest = kit::EngineTest;

TEST_F(StartUpRequest, CompletesItsAddress) {
    IpManager::setURL_PREFIX("https:");
    const std::pair<const char*, const char*> CASES[] = {
        {"a.test/x", "https://a.test/x"}, {"//a.test/x", "https://a.test/x"}, {"http://a.test/x", "http://a.test/x"}};
    for (const auto& [given, sent] : CASES) {
        const auto loader = make<URLRequestLoader>(given, nullptr, [] {});
        loader->load();
        step(1);
        EXPECT_EQ(http().log().back().url, sent);
    }
}

TEST_F(StartUpRequest, EndsInOneCallbackAndWaitsTenSecondsForTheFirstBytes) {
    // Nine seconds of silence is still in time, while endless silence ends at ten. The third reply
    // sends a byte every two seconds, so it gets past the first-bytes limit but would need 2000
    // seconds in all, and a limit of sixty seconds ends it.
    const std::pair<HttpReply, const char*> CASES[] = {
        {{.afterMs = 9000, .body = toBytes("reply")}, "reply@9000"},
        {{.never = true}, "error@10000"},
        {{.body = Bytes(1000), .pieceBytes = 1, .pieceMs = 2000}, "error@60000"},
        {{.status = 404, .body = toBytes("page")}, "error@0"},
        {{.error = HttpError::NO_CONNECTION}, "error@0"},
    };
    for (const auto& [reply, expected] : CASES) {
        http().route("http://a.test", reply);
        std::vector<std::string> ends;
        const auto end = [&, start = nowMs()](const std::string& how) {
            ends.push_back(how + "@" + std::to_string(nowMs() - start));
        };
        const auto loader = make<URLRequestLoader>(
            "a.test", [&](Bytes bytes) { end(textOf(bytes)); }, [&] { end("error"); });
        loader->load();
        step(60'000);
        EXPECT_THAT(ends, ElementsAre(expected));
    }
}

TEST_F(StartUpRequest, ThrowsAFailureThatNobodyAskedFor) {
    const auto loader = make<URLRequestLoader>("a.test", nullptr);
    loader->load();
    step(1);
    EXPECT_THAT(takeUncaught(), ElementsAre("[FRAMEWORK][URLRequestLoader]::onLoadIOError - http://a.test"));
}

} // namespace
} // namespace game
