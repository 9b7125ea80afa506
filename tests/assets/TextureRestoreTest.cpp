#include "assets/AssetManagerZip.h"
#include "engine/display/Image.h"
#include "engine/display/Snapshot.h"
#include "engine/io/Files.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "kit/SmallArt.h"

namespace game {
namespace {

using LostContext = kit::PictureTest;

TEST_F(LostContext, EachTextureGetsItsOwnPictureBackAndAMissingPackStillCounts) {
    constexpr Argb RED = 0xFFFF0000, BLUE = 0xFF0000FF;
    kit::putFile("art/A.zip", kit::zipFile({{"A/red.png", kit::pngFile(10, 10, RED)},
                                            {"A/A.png", kit::pngFile(10, 10, BLUE)},
                                            {"A/A.xml", toBytes(kit::atlasXml("A.png", {"blue"}))}}));
    kit::putFile("art/B.zip", kit::zipFile({{"lost.png", kit::pngFile(10, 10, RED)}}));
    const auto assets = make<AssetManagerZip>();
    assets->enqueue("art");
    assets->loadQueue([](double) {});
    step(10);
    int restored = 0;
    assets->on(AssetManagerZip::TEXTURES_RESTORED, nullptr, [&] { ++restored; });

    files().remove("art/B.zip");
    engine().loseContext();
    step(10);

    const auto colorOf = [&](const char* name) {
        return snapshot(make<Image>(assets->getTexture(name)), 10, 10).pixel(5, 5);
    };
    EXPECT_EQ(colorOf("red"), RED);
    EXPECT_EQ(colorOf("blue"), BLUE);
    EXPECT_EQ(colorOf("lost"), 0u);
    EXPECT_EQ(restored, 1);
}

} // namespace
} // namespace game
