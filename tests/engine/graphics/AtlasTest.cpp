#include "engine/graphics/Atlas.h"
#include "engine/display/Image.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;

namespace {

using Atlases = kit::EngineTest;

Ref<Atlas> atlasOf(const std::string& regions) {
    return make<Atlas>(make<Texture>(Bitmap(64, 64)), "<TextureAtlas>" + regions + "</TextureAtlas>");
}

TEST_F(Atlases, ListNamesByPrefixWithoutRegardToCase) {
    std::string regions;
    for (const char* name : {"x2", "xB", "X1", "x10", "xa", "y"})
        regions += std::string("<region name='") + name + "' x='0' y='0' w='1' h='1'/>";
    const auto atlas = atlasOf(regions);
    EXPECT_THAT(atlas->names("x"), ElementsAre("x10", "x2", "xa", "xB"));
    EXPECT_EQ(atlas->textures().size(), 6u);
    EXPECT_NE(atlas->get("y"), atlas->get("y"));
    EXPECT_EQ(atlas->get("Y"), nullptr);
}

TEST_F(Atlases, GiveTrimmedPicturesTheirFullSize) {
    const auto atlas = atlasOf("<region name='ring' x='0' y='0' w='1' h='1'/>"
                               "<region name='ring' x='30' y='2' w='20' h='18' fullW='32' fullH='40' dx='6' dy='7'/>"
                               "<region name='beyond' x='60' y='0' w='5' h='5'/>");
    EXPECT_THAT(atlas->names(), ElementsAre("ring"));
    EXPECT_EQ(takeLog().size(), 1u);
    const auto image = make<Image>(atlas->get("ring"));
    EXPECT_EQ(image->bounds(), (Rect{0, 0, 32, 40}));

    const auto rightHalf = image->texture()->region({16, 0, 16, 40});
    EXPECT_EQ(rightHalf->source(), (Rect{40, 2, 10, 18}));
    EXPECT_EQ(rightHalf->shown(), (Rect{0, 7, 10, 18}));
    image->setTexture(rightHalf);
    EXPECT_EQ(image->width(), 32);
    image->readSize();
    EXPECT_EQ(image->width(), 16);
}

TEST_F(Atlases, RefuseMalformedDescriptions) {
    for (const char* regions :
         {"<region", "<region x='0' y='0' w='1' h='1'/>", "<region name='a' x='0' y='0' w='1'/>",
          "<region name='a' x='0' y='0' w='-1' h='1'/>", "<region name='a' x='0' y='0' w='1' h='1' dx='left'/>"})
        EXPECT_THROW(atlasOf(regions), Error) << regions;
    EXPECT_THROW(make<Atlas>(makeTexture(1, 1, 0), "<font/>"), Error);
}

} // namespace
