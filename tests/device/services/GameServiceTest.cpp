/*
 * Scripts the platform's replies and checks how GameService and OxaSocApi share one sign-in. The
 * fixture records how each sign-in promise ends and reads the names of the calls that reached the
 * platform, so the tests can compare what callers were told with what was really sent.
 */
#include "device/GameService.h"

#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "social/OxaSocApi.h"

namespace {

using namespace game;
using testing::ElementsAre;

struct PlatformGames : kit::EngineTest {
    void signIn() {
        GameService::instance().signIn().then([this](const std::string& id) { outcomes.push_back("id " + id); },
                                              [this](const std::string& reason) { outcomes.push_back(reason); });
    }
    static std::vector<std::string> calls() {
        std::vector<std::string> names;
        for (const ServiceCall& call : services().log())
            names.push_back(call.name);
        return names;
    }
    static void win() {
        GameService::instance().submitScore(120);
        OxaSocApi::unlockAchievement(1, false, true);
    }

    std::vector<std::string> outcomes;
};

TEST_F(PlatformGames, ScoresAndAchievementsWaitForTheSignIn) {
    kit::scriptServices(R"({"games.signIn": [{"fail": "Cancel"}, {"after": 500, "ok": {"id": "g1", "name": "Eve"}}]})");
    signIn();
    step(100);
    win();
    // Two requests made while one is under way share a single platform call, yet both promises are
    // fulfilled.
    signIn();
    signIn();
    step(1000);
    win();
    EXPECT_THAT(outcomes, ElementsAre("Cancel", "id g1", "id g1"));
    // Two rounds of win() leave one score and one unlock, both after the successful sign-in.
    EXPECT_THAT(calls(), ElementsAre("games.signIn", "games.signIn", "games.submitScore", "games.unlock"));

    // The signed-in player's id takes precedence over the viewer_id given here.
    OxaSocApi::init(Value::object({{"network", "gpg"}, {"viewer_id", "older"}}));
    EXPECT_EQ(OxaSocApi::network_user_id(), "g1");
    EXPECT_EQ(OxaSocApi::socApiUser()->first_name, "Eve");
}

TEST_F(PlatformGames, ASlowSignInDoesNotHoldTheStartButStillCounts) {
    kit::scriptServices(R"({"games.signIn": [{"after": 15000, "ok": {"id": "g1"}}]})");
    signIn();
    // The reply takes 15 seconds, longer than the caller is kept waiting. The timeout rejects the
    // promise but does not cancel the request, so the late reply still marks the player as signed
    // in.
    step(GameService::SIGN_IN_TIMEOUT);
    EXPECT_THAT(outcomes, ElementsAre("Timeout"));
    step(5000);
    EXPECT_TRUE(GameService::instance().isSignedIn());
}

} // namespace
