#include "engine/display/Stage.h"
#include "kit/Packs.h"
#include "kit/Pictures.h"
#include "showroom/Tour.h"

#include <cstdlib>
#include <map>

namespace game {
namespace {

using Pictures = std::map<std::string, Bitmap>;

/// A map, a level, and what a dialog shows of a level's things, 720 pixels wide.
Pictures draw(double stageWidth) {
    constexpr double WIDTH = 720, HEIGHT = 1280;
    const kit::TemporaryFolder folder;
    Pictures pictures;
    const Tour tour{.config = kit::withPacks({.backend = Backend::Offscreen,
                                              .stageW = stageWidth,
                                              .stageH = stageWidth * HEIGHT / WIDTH,
                                              .scale = WIDTH / stageWidth,
                                              .storageDir = folder.path() + "/storage"}),
                    .chosen =
                        [](const std::string& name) {
                            return name == "ScreenMap-with-friends" || name == "ScreenGame-goals" ||
                                   name == "PopupWinBooster";
                        },
                    .onShown = [&](const std::string& name) { pictures.emplace(name, stage().capture()); }};
    EXPECT_THAT(tour.walk(), testing::IsEmpty());
    return pictures;
}

/// Of 255, over all pixels and colours.
double meanDifference(const Bitmap& one, const Bitmap& other) {
    double sum = 0;
    for (int y = 0; y < one.height(); ++y)
        for (int x = 0; x < one.width(); ++x)
            for (const int shift : {0, 8, 16})
                sum += std::abs(int(one.pixel(x, y) >> shift & 0xFF) - int(other.pixel(x, y) >> shift & 0xFF));
    return sum / 3 / one.width() / one.height();
}

TEST(SmallScreen, HasSmallerArtAndShowsTheSameAsALargeOne) {
    constexpr double TOLERANCE = 25; // the map stands a few pixels higher; art of the wrong size gives 30 to 80
    const Pictures small = draw(720), large = draw(1440);
    EXPECT_EQ(small.size(), 3u);
    for (const auto& [name, picture] : small)
        EXPECT_LT(meanDifference(picture, large.at(name)), TOLERANCE) << kit::savePicture(name, picture);
}

} // namespace
} // namespace game
