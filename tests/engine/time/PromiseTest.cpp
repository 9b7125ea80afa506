#include "engine/time/Promise.h"
#include "kit/EngineTest.h"

namespace {

using namespace eng;
using testing::ElementsAre;

class Promises : public kit::EngineTest {
protected:
    std::vector<std::string> heard;
    const std::function<void(const std::string&)> note = [this](const std::string& text) { heard.push_back(text); };
};

TEST_F(Promises, HandlersRunLaterInOrderAndTheFirstAnswerWins) {
    const Deferred<std::string> answer;
    answer.promise().then(note, note);
    answer.resolve("yes");
    answer.reject("no");
    answer.resolve("maybe");
    answer.promise().then([&] { note("late"); });
    EXPECT_TRUE(heard.empty());
    step(0);
    EXPECT_THAT(heard, ElementsAre("yes", "late"));
}

TEST_F(Promises, PassResultsAlongAChainThatNobodyHolds) {
    const Deferred<> slow;
    {
        const Deferred<int> first;
        first.promise()
            .then([](int number) { return number * 2; })
            .then([slow](int number) { return slow.promise().then([number] { return std::to_string(number); }); })
            .then(note);
        first.resolve(21);
    }
    step(100);
    EXPECT_TRUE(heard.empty());
    slow.resolve();
    step(0);
    EXPECT_THAT(heard, ElementsAre("42"));
}

TEST_F(Promises, AThrowRejectsAndAFailureGoesOnUntilItIsMended) {
    const Deferred<> start;
    start.promise()
        .then([]() -> int { throw Error("bad reply"); })
        .then([](int) { return 1; })
        .then([](int) { return 2; }, note)
        .then([](int) { return std::string("fine"); }, [](const std::string& text) { return "mended " + text; })
        .then(note);
    start.resolve();
    step(0);
    EXPECT_THAT(heard, ElementsAre("bad reply", "mended bad reply"));
    EXPECT_THAT(takeUncaught(), ElementsAre("bad reply"));
}

} // namespace
