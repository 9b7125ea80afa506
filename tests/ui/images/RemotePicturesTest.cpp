#include "assets/TesselAssets.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/net/Http.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "kit/SmallArt.h"
#include "ui/images/ImageLoader.h"
#include "ui/images/ImageLoaderA.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::EndsWith;

constexpr Argb RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF, BLANK = 0xFF808080, STAGE = 0xFF000000;

class RemotePictures : public kit::PictureTest {
protected:
    RemotePictures() : PictureTest(200, 200) {
        TesselAssets::instance().getAssets().addTexture("BlankAvatar", make<Texture>(Bitmap(20, 20, BLANK)));
        // Only the middle square of this one is green.
        Bitmap wide(200, 100, RED);
        wide.fillRect({50, 0, 100, 100}, GREEN);
        http().route("http://pics/wide", {.afterMs = 100, .body = encodePng(wide)});
        http().route("http://pics/blue", {.afterMs = 10, .body = kit::pngFile(10, 10, BLUE)});
    }

    static Ref<Sprite> frame(double side = 50) {
        const auto node = make<Sprite>();
        node->add(make<Quad>(side, side, 0, 0));
        stage().add(node);
        return node;
    }

    static Argb shownAt(int x, int y) {
        stepFrames(1);
        return stage().capture().pixel(x, y);
    }

    static std::vector<std::string> asked() {
        std::vector<std::string> urls;
        for (const HttpCall& call : http().log())
            urls.push_back(call.url);
        return urls;
    }
};

TEST_F(RemotePictures, TheMiddleIsShownAndDownloadedOnce) {
    const auto first = make<ImageLoader>(frame());
    int completed = 0;
    first->on(UIControlEvent::ON_COMPLETE, first, [&] { ++completed; });
    first->load("http://pics/wide");
    step(200);
    EXPECT_THAT((std::vector{shownAt(0, 0), shownAt(49, 49), shownAt(50, 25)}), ElementsAre(GREEN, GREEN, STAGE));

    first->clear();
    const auto rounded = make<ImageLoader>(frame(), 1, 40);
    rounded->on(UIControlEvent::ON_COMPLETE, first, [&] { ++completed; });
    rounded->load("http://pics/wide");
    EXPECT_TRUE(rounded->isLoaded());
    EXPECT_THAT((std::vector{shownAt(49, 49), shownAt(49, 25)}), ElementsAre(STAGE, GREEN));
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(asked().size(), 1u);
}

TEST_F(RemotePictures, ASlowPictureNeverTakesThePlaceOfALaterOne) {
    const auto loader = make<ImageLoader>(frame());
    loader->load("http://pics/wide");
    loader->load("http://pics/blue");
    step(300);
    EXPECT_EQ(shownAt(25, 25), BLUE);
    EXPECT_EQ(ImageLoader::getAvatarBitmapData("http://pics/blue")->width(), 10);
}

TEST_F(RemotePictures, TheBlankAvatarStandsInUntilThePictureComesAndNeverSomebodyElse) {
    const auto loader = make<ImageLoader>(frame());
    std::vector<Argb> shown;
    for (const char* url : {"", "http://gone", "file:///etc/passwd"}) {
        loader->load(url);
        step(100);
        shown.push_back(shownAt(25, 25));
    }
    EXPECT_THAT(shown, testing::Each(BLANK));
    EXPECT_FALSE(loader->isLoaded());

    loader->load("http://pics/blue");
    step(100);
    loader->load("http://pics/wide");
    EXPECT_EQ(shownAt(25, 25), BLANK);
    step(200);
    EXPECT_EQ(shownAt(25, 25), GREEN);

    const auto sizeless = make<ImageLoader>(frame(0));
    sizeless->load("");
    EXPECT_EQ(sizeless->image(), nullptr);
}

TEST_F(RemotePictures, TheQueueTriesThriceAndGoesOnWhateverACallbackDoes) {
    std::vector<std::pair<std::int64_t, bool>> answers;
    const auto note = [&](const std::optional<Bitmap>& picture) {
        answers.emplace_back(nowMs() / 100, picture.has_value());
        throw Error("careless");
    };
    for (const char* url : {"http://gone", "", "http://pics/wide", "http://pics/stock.gif"})
        ImageLoaderA::addLoading(url, note);
    step(2200);
    EXPECT_THAT(answers, ElementsAre(std::pair(20, false), std::pair(21, true)));
    EXPECT_THAT(asked(), ElementsAre("http://gone", "http://gone", "http://gone", "http://pics/wide",
                                     EndsWith("/question_a.gif")));
}

TEST_F(RemotePictures, AnAvatarFadesInUnderItsStickerAndOutlivesAPlaceThatHasGone) {
    const auto gone = frame();
    ImageLoaderA::loadAva("http://pics/wide", gone, [](Image*) { FAIL(); });
    gone->dispose();
    step(200);

    const auto place = frame();
    place->add(make<Quad>(10, 10, 0x0000FF));
    place->at(1)->setName("Vip");
    Image* avatar = nullptr;
    ImageLoaderA::loadAva("http://pics/wide", place, [&](Image* image) { avatar = image; });
    ASSERT_NE(avatar, nullptr);
    step(250);
    EXPECT_EQ(place->count(), 2);
    EXPECT_THAT((std::vector{shownAt(5, 5), shownAt(2, 40), shownAt(47, 40)}), ElementsAre(BLUE, GREEN, GREEN));
}

} // namespace
} // namespace game
