/*
 * Starts the display at chosen stage sizes, resizes it, and separately counts nested rotation
 * locks through the log. The sizes sit on both sides of each threshold, so moving a limit by one
 * pixel fails a case.
 */
#include "core/screen/DimensionManager.h"

#include "core/log/Log.h"
#include "core/screen/Device.h"
#include "engine/display/Stage.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Dimensions = kit::EngineTest;

TEST_F(Dimensions, TheShortSideChoosesTheArtOnce) {
    struct Case {
        double width, height;
        int scaleFactor;
        bool portrait, tablet;
    };
    // The short side decides: 998 gives scale 1 and 999 gives 2, while 1200 is still no tablet and
    // 1201 is one. A square stage counts as portrait.
    const Case cases[] = {{998, 1920, 1, true, false},
                          {1920, 999, 2, false, false},
                          {1200, 1200, 2, true, false},
                          {1201, 1920, 2, true, true}};
    for (const Case& test : cases) {
        restart({.backend = Backend::Null, .stageW = test.width, .stageH = test.height});
        DimensionManager::init();
        EXPECT_EQ(DimensionManager::isPortrait(), test.portrait);
        EXPECT_EQ(Device::isTablet(), test.tablet);

        Point heard;
        DimensionManager::addEventListener(DimensionManager::RESIZE, nullptr,
                                           [&] { heard = DimensionManager::screenCenter(); });
        stage().setSize(601, 400);
        EXPECT_EQ(heard, (Point{300.5, 200}));
        EXPECT_EQ(DimensionManager::scaleFactor(), test.scaleFactor);
    }
}

TEST_F(Dimensions, TheCountOfDialogsNeverGoesBelowZero) {
    std::string switches;
    Log::setAddLog([&](Printables line) { switches += line.size() == 1 ? line[0].text().substr(0, 1) : "."; });
    for (int count = 0; count < 3; ++count)
        DimensionManager::disableRotationStack();
    for (int count = 0; count < 4; ++count)
        DimensionManager::enableRotationStack();
    // Seven calls give seven dots. The first disable adds "-", the third enable brings the count
    // back to zero and adds "+", and the fourth finds it at zero and adds "+" again.
    EXPECT_EQ(switches, ".-.....+.+");
    EXPECT_EQ(DimensionManager::stackWaitConstructComplete(), 0);
}

} // namespace
} // namespace game
