/*
 * Shows that the reachability fact decides the answer at first, and that once the manufacturer
 * fact is "Desktop" the same unreachable state counts as connected.
 */
#include "core/net/NetworkUtil.h"

#include "engine/services/Services.h"
#include "kit/EngineTest.h"

namespace game {
namespace {

using Reachability = kit::EngineTest;

TEST_F(Reachability, APhoneIsAskedAndAnyOtherMachineCountsAsConnected) {
    EXPECT_TRUE(NetworkUtil::checkNetworkConnection());
    eng::services().setFact("reachable", false);
    EXPECT_FALSE(NetworkUtil::checkNetworkConnection());
    eng::services().setFact("manufacturer", "Desktop");
    EXPECT_TRUE(NetworkUtil::checkNetworkConnection());
}

} // namespace
} // namespace game
