#include "widgets/map/MapAvatar.h"

#include "assets/AssetStores.h"
#include "engine/display/Stage.h"
#include "engine/input/TouchEvent.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "kit/SmallArt.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"

namespace game {
namespace {

using Avatar = kit::EngineTest;

TEST_F(Avatar, AWebCoversTheFrameUntilTheFriendIsHelpedAndTouchesGoToItsCallback) {
    const auto assets = make<AssetStores>();
    assets->addTextureAtlas("Map", kit::makeAtlas({"Frame", "Web"}));
    const auto avatar = make<MapAvatar>("Frame", assets);
    stage().add(avatar);
    int presses = 0;
    const auto count = [&](TouchEvent& event) { presses += event.touch(avatar, TouchPhase::Began) != nullptr; };
    avatar->addCallback(count);
    avatar->addCallback(count);

    avatar->checkJammed(false);
    EXPECT_TRUE(avatar->bg()->visible());
    avatar->checkJammed(true);
    avatar->checkJammed(true);
    EXPECT_FALSE(avatar->bg()->visible());
    ASSERT_EQ(avatar->count(), 2);
    EXPECT_EQ(avatar->at(1)->bounds().center(), avatar->bg()->bounds().center());
    kit::tap({5, 5});

    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::UNJAMMED_FRIEND));
    EXPECT_TRUE(avatar->bg()->visible());
    EXPECT_EQ(avatar->count(), 1);
    kit::tap({5, 5});
    EXPECT_EQ(presses, 2);
    avatar->addCallback(nullptr);
    kit::tap({5, 5});
    EXPECT_EQ(presses, 2);

    const kit::LoggedErrors errors;
    make<MapAvatar>("Missing", assets)->checkJammed(true);
    EXPECT_EQ(errors.lines.size(), 1u);
}

} // namespace
} // namespace game
