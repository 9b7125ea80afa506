/*
 * Sends the robot from a new start to level 1005 and accepts no findings on the way.
 */
#include "robot/journey/Journey.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(Journey, LeadsANewPlayerFromTheSplashToTheFirstBooster) {
    const Journey::Report report = Journey{.to = 1005}.travel();
    EXPECT_EQ(report.level, 1005);
    EXPECT_EQ(report.findings, "");
}

} // namespace
} // namespace game
