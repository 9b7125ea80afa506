/*
 * Builds small display trees and compares single pixels, read back with at(), to colours worked
 * out by hand. Since at() sees a change without a frame being stepped first, stepFrames() appears
 * where frame statistics, kept pictures or the driver's state matter. The picture from halves() is
 * 20 by 20, red on the left and green on the right, so a probe also tells which way round an image
 * lies. The last cases use a canvas at half scale, where a stage position is halved to find its
 * pixel.
 */
#include "Canvas.h"

#include "engine/display/Glow.h"
#include "engine/display/QuadBatch.h"
#include "engine/display/Snapshot.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/graphics/detail/Surface.h"
#include "engine/render/Screen.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/render/detail/Uploads.h"
#include "engine/text/TextField.h"

#include <sanitizer/lsan_interface.h>

using namespace eng;

namespace {

using Drawing = Canvas;

TEST_F(Drawing, BlendModesAreInheritedFromTheNearestAncestor) {
    quad({0, 0, 50, 50}, 0x808080);
    const auto layer = put(make<Sprite>());
    const auto top = quad({0, 0, 50, 50}, 0x808080, put(make<Sprite>(), {}, layer));
    // Screen gives 1 - 0.5 * 0.5 = 0.75, so two greys of 0x80 make 0xC0. The quad has no blend of
    // its own yet and takes the layer's through the sprite between them.
    layer->setBlend(Blend::Screen);
    EXPECT_EQ(at(10, 10), 0xC0C0C0u);
    layer->setBlend(Blend::Add);
    EXPECT_EQ(at(10, 10), 0xFFFFFFu);
    top->setAlpha(0.5);
    top->setBlend(Blend::Normal);
    EXPECT_THAT(at(10, 10), Resembles(0x808080));
    // Blend::None replaces what is beneath instead of mixing with it, so the grey times alpha 0.5
    // is left, 0x40. Normal added the other half from below and came to 0x80 again.
    top->setBlend(Blend::None);
    EXPECT_THAT(at(10, 10), Resembles(0x404040));
}

TEST_F(Drawing, AFrameCountsAsChangedOnlyWhenItLooksDifferent) {
    const auto texture = makeTexture(20, 20, 0xFFFFFFFF);
    const auto image = put(make<Image>(texture));
    const std::function<void()> changes[] = {
        [&] { image->setX(5); },
        [&] { image->setAlpha(0.5); },
        [&] { image->setBlend(Blend::Add); },
        [&] { texture->upload(Bitmap(20, 20, 0xFF00FF00)); },
        [&] { stage().overlay()->add(make<Quad>(5, 5)); },
        [&] { image->setVisible(false); },
    };
    for (const auto& change : changes) {
        // Two quiet frames let the previous change settle, or the next check could not tell an old
        // change from a new one.
        stepFrames(2);
        EXPECT_FALSE(screen().stats().changed);
        change();
        stepFrames(1);
        EXPECT_TRUE(screen().stats().changed) << &change - changes;
    }
}

TEST_F(Drawing, AlphaAndTintMultiplyDownTheTree) {
    const auto parent = put(make<Sprite>());
    const auto image = put(make<Image>(makeTexture(20, 20, 0xFFFFFFFF)), {}, parent);
    parent->setAlpha(0.5);
    parent->setTint(0xFF80FF);
    image->setAlpha(0.5);
    image->setTint(0xFFFF00);
    // The tints multiply per channel to 0xFF8000 and the alphas to 0.25, so over black 0xFF
    // becomes 0x40 and 0x80 becomes 0x20.
    EXPECT_THAT(at(5, 5), Resembles(0x402000));
}

TEST_F(Drawing, PicturesLieWhereTouchesFindThem) {
    const auto parent = put(make<Sprite>(), {100, 100});
    const auto image = put(make<Image>(make<Texture>(halves())), {20, 0}, parent);
    image->setPivot(5, 10);
    image->setScaleX(2);
    for (const double angle : {0.0, 0.7, PI / 2, 2.5, PI, -1.0, -2.8}) {
        parent->setRotation(angle);
        parent->setScaleY(-parent->scaleY());
        image->setRotation(-2 * angle);
        parent->setSkewX(angle < 0 ? 0.3 : 0);
        const Bitmap picture = stage().capture();
        // In the image's own units these points lie in the red half, in the green half and two
        // units past the right edge. toGlobal() must carry them through pivot, scale, rotation,
        // skew and flip to where the renderer drew them.
        for (const auto& [local, color] : {std::pair{Point{2, 2}, RED}, {{18, 18}, GREEN}, {{22, 10}, BLACK}}) {
            const Point place = image->toGlobal(local);
            EXPECT_THAT(picture.pixel(int(place.x), int(place.y)) & WHITE, Resembles(color)) << angle;
        }
    }
}

TEST_F(Drawing, NeighboursShareADrawAndWhatCannotBeSeenCostsNothing) {
    const auto texture = make<Texture>(halves());
    const auto list = put(make<Sprite>());
    list->setClip(Rect{0, 0, 50, 50});
    for (int i = 0; i < 500; ++i)
        put(make<Image>(texture->region({0, 0, 10, 20})), {i % 20 * 9.5, i / 20 * 7.9})->setAlpha(0.5);
    put(make<Image>(texture), {40, 40}, list);
    // Each of these drops out for a reason of its own: outside the clip, beyond the stage, no
    // width, alpha 0, hidden, wholly transparent pixels. That leaves the 500 images, the one cut
    // by the clip and the last one, 502 in all.
    quad({60, 0, 10, 10}, BLUE, list);
    quad({200, 0, 10, 10}, BLUE);
    quad({0, 0, 0, 10}, BLUE);
    quad({0, 0, 10, 10}, BLUE)->setAlpha(0);
    quad({0, 0, 10, 10}, BLUE)->setVisible(false);
    put(make<Image>(makeTexture(10, 10, 0)));
    put(make<Image>(texture));
    stepFrames(1);
    EXPECT_EQ(screen().stats().batches, 1);
    EXPECT_EQ(screen().stats().quads, 502);

    // Opaque and a unit larger than the stage on each side, the curtain hides what lies beneath,
    // so it and the image above it are the two quads left.
    const auto curtain = quad({-1, -1, stage().width() + 2, stage().height() + 2}, BLUE);
    put(make<Image>(texture));
    stepFrames(1);
    EXPECT_EQ(screen().stats().quads, 2);
    // An alpha just under 1, or a left edge moved from -1 to 1, lets something show through again:
    // 502 quads below, the curtain and the top image make 504.
    for (const std::function<void()>& open :
         {std::function<void()>([&] { curtain->setAlpha(0.99); }), std::function<void()>([&] { curtain->setX(1); })}) {
        open();
        stepFrames(1);
        EXPECT_EQ(screen().stats().quads, 504);
        curtain->setAlpha(1);
    }
}

TEST_F(Drawing, AClipCutsUprightAndTurnedPicturesWithoutShiftingThem) {
    const auto window = put(make<Sprite>(), {50, 50});
    const auto image = put(make<Image>(make<Texture>(halves())), {}, window);
    image->centerPivot();
    image->setScale(4);
    // The clip is in the window's own units, so on the stage it runs from 40 up to but not
    // including 70. The image is 80 wide about 50 and overruns it on every side, with its seam at
    // 50.
    window->setClip(Rect{-10, -10, 30, 30});
    quad({150, 150, 10, 10}, BLUE);
    for (const double angle : {0.0, 0.05}) {
        image->setRotation(angle);
        EXPECT_THAT((std::array{at(39, 50), at(40, 50), at(46, 50), at(54, 50), at(69, 69), at(69, 70), at(155, 155)}),
                    testing::ElementsAre(BLACK, RED, RED, GREEN, GREEN, BLACK, BLUE));
    }
    // Turned around, this rectangle would span the same 40 to 70, but a negative size counts as
    // empty.
    window->setClip(Rect{20, 20, -30, -30});
    EXPECT_EQ(at(55, 55), BLACK);
}

TEST_F(Drawing, AViewNeverFreesItsAtlasAndFollowsUploads) {
    // The 8 by 8 region sits at 6,6 within a full size of 20 by 20, so green shows from 6 to 13
    // and the border stays transparent.
    const auto atlas =
        make<Atlas>(make<Texture>(halves()), "<TextureAtlas><region name='green' x='12' y='0' w='8' "
                                             "h='8' fullW='20' fullH='20' dx='6' dy='6'/></TextureAtlas>");
    const auto image = put(make<Image>(atlas->get("green")));
    atlas->get("green")->dispose();
    EXPECT_THAT((std::array{at(5, 6), at(6, 6), at(13, 13), at(14, 13)}),
                testing::ElementsAre(BLACK, GREEN, GREEN, BLACK));
    atlas->texture()->uploadPart(Bitmap(2, 2, 0xFFFFFFFF), 12, 0);
    EXPECT_EQ(at(6, 6), WHITE);
    atlas->texture()->upload(Bitmap(20, 20, 0xFF0000FF));
    EXPECT_EQ(at(6, 6), BLUE);
    atlas->dispose();
    atlas->dispose();
    EXPECT_EQ(at(6, 6), BLACK);
    EXPECT_EQ(image->width(), 20);
}

TEST_F(Drawing, SmoothingDecidesWhatLiesBetweenPixels) {
    Bitmap sparse(64, 64, 0xFF000000);
    for (int x = 0; x < 64; x += 8)
        sparse.fillRect({1.0 * x, 0, 2, 64}, 0xFFFFFFFF);
    const auto image = put(make<Image>(make<Texture>(sparse)));
    image->setScale(10);
    // The centre of pixel 20 is at texel 2.05, between the centres of a white texel at 1.5 and a
    // black one at 2.5, so linear smoothing leaves 0.45 of 255, about 115.
    EXPECT_NEAR(at(20, 5) & 255, 115, 5);
    image->setSmoothing(Smoothing::None);
    EXPECT_EQ(at(19, 5) - at(20, 5), WHITE);
    // Eight texels now shrink into one pixel and two of them are white, so the average is a
    // quarter, 0x40.
    image->setScale(1.0 / 8);
    image->setSmoothing(Smoothing::Trilinear);
    EXPECT_THAT(at(3, 3), Resembles(0x404040));
}

TEST_F(Drawing, ALoadedTextureHasLeftNothingForItsFirstDrawing) {
    stepFrames(1);
    Ref<Texture> loaded;
    loadTexture(encodePng(halves()), [&](const Ref<Texture>& texture) { loaded = texture; });
    EXPECT_FALSE(loaded);
    step(0);
    EXPECT_TRUE(loaded->surface().waitingPixels().empty());
    put(make<Image>(loaded));
    EXPECT_EQ(at(15, 5), GREEN);
}

TEST_F(Drawing, ALargePictureReachesTheDriverInPiecesOrWhenItIsDrawn) {
    stage().capture();
    Bitmap pixels(700, 1500, 0xFFFF0000);
    pixels.fillRect({0, 1000, 700, 500}, 0xFF0000FF);
    const auto inPieces = make<Texture>(pixels), drawnFirst = make<Texture>(pixels), disposed = make<Texture>(pixels);
    Uploads uploads(std::make_shared<GpuContext>(GpuContext{.software = true}));
    std::string reports;
    uploads.add(inPieces->surface().shared_from_this(), TextureRoom(pixels), [&] { reports += "pieces "; });
    uploads.add(drawnFirst->surface().shared_from_this(), TextureRoom(pixels), [&] { reports += "drawn "; });
    uploads.add(disposed->surface().shared_from_this(), {}, [&] { reports += "disposed"; });

    // The tiny budget leaves the upload unfinished, so that a disposal and a drawing can come
    // between the pieces.
    uploads.goOn(1e-3);
    EXPECT_FALSE(inPieces->surface().texture());
    disposed->dispose();
    const auto image = put(make<Image>(drawnFirst));
    image->setScale(0.1);
    EXPECT_EQ(at(5, 110), BLUE);
    uploads.goOn(10'000);
    // The reports follow the order of the additions, and the disposed texture reports too, so its
    // caller is not left waiting.
    step(0);
    EXPECT_EQ(reports, "pieces drawn disposed");
    image->setTexture(inPieces);
    EXPECT_THAT((std::array{at(5, 5), at(65, 98), at(5, 102), at(65, 148)}),
                testing::ElementsAre(RED, RED, BLUE, BLUE));
}

TEST_F(Drawing, AfterALostContextOnlyTexturesThatRestoreThemselvesShow) {
    const auto restored = make<Texture>(halves());
    int restores = 0;
    // The driver's copy of the pixels goes with the context, and this handler uploads them again.
    // The second texture has no handler and stays black.
    restored->onRestore([&] { ++restores, restored->upload(halves()); });
    put(make<Image>(restored));
    put(make<Image>(make<Texture>(halves())), {50, 0});
    quad({100, 0, 10, 10}, BLUE);
    stepFrames(1);
    engine().loseContext();
    EXPECT_EQ(at(5, 5), BLACK);
    stepFrames(2);
    EXPECT_EQ(restores, 1);
    EXPECT_THAT((std::array{at(5, 5), at(55, 5), at(105, 5)}), testing::ElementsAre(RED, BLACK, BLUE));
}

TEST_F(Drawing, WhileTheEngineIsStoppedTheLastPictureStaysUnderALiveOverlay) {
    const auto image = put(make<Image>(make<Texture>(halves())));
    stepFrames(1);
    engine().stop();
    image->texture()->dispose();
    image->dispose();
    quad({10, 0, 10, 10}, BLUE, stage().overlay());
    stepFrames(2);
    EXPECT_EQ(at(5, 5), RED);
    EXPECT_EQ(at(15, 5), BLUE);
    engine().start();
    EXPECT_EQ(at(5, 5), BLACK);
}

TEST_F(Drawing, AFlattenedSpriteKeepsItsContentsAndStillMovesAndFades) {
    const auto flat = put(make<Sprite>());
    const auto image = put(make<Image>(make<Texture>(halves())), {300, 0}, flat);
    quad({330, 0, 10, 10}, BLUE, flat)->setFilter(make<Glow>(WHITE, 1, 3, 3, 20));
    flat->flatten();
    // Moves the live child but not the kept picture, which stays at row 0, while targetAt() below
    // finds the image at its new place.
    image->setY(100);
    flat->setX(-300);
    flat->setAlpha(0.5);
    stepFrames(100);
    EXPECT_THAT(at(15, 5), Resembles(0x008000));
    EXPECT_THAT(at(41, 5), Resembles(0x808080));
    EXPECT_EQ(stage().targetAt({5, 105}), image);
    flat->unflatten();
    EXPECT_EQ(at(15, 5), BLACK);
}

TEST_F(Drawing, ABatchCopiesImagesAsTheyStand) {
    const auto batch = put(make<QuadBatch>(), {0, 50});
    const auto image = make<Image>(make<Texture>(halves()));
    batch->add(image);
    // Mirrored about x 100, the image covers 80 to 100 with green on the left; the copy already in
    // the batch must stay where it was.
    image->setPosition(100, 0);
    image->setScaleX(-1);
    image->setAlpha(0.5);
    batch->add(image);
    EXPECT_EQ(at(5, 55), RED);
    EXPECT_THAT(at(85, 55), Resembles(0x008000));
    batch->release();
    batch->add(image);
    EXPECT_EQ(at(5, 55), BLACK);
}

// A machine with a GPU keeps its pixels in another byte order. Under a false name the software rasteriser gets that
// too.
TEST_F(Drawing, OnAnyOtherDriverRedIsStillRed) {
    // This has to be set before the first frame, in which the driver starts.
    setenv("force_gl_renderer", "Another", true);
    const auto texture = make<Texture>(halves());
    put(make<Image>(texture))->setFilter(make<Glow>(RED, 1, 3, 3, 100));
    {
#if __has_feature(address_sanitizer)
        const __lsan::ScopedDisabler driverStarts; // it never frees the option that the false name replaces
#endif
        stepFrames(1);
    }
    unsetenv("force_gl_renderer");
    // The probes below cover three ways for a colour to reach the screen: a partial upload, the
    // first whole upload, and a filter's own colour just outside the image.
    texture->uploadPart(Bitmap(5, 5, 0xFF0000FF), 0, 0);
    EXPECT_THAT((std::array{at(2, 2), at(7, 7), at(21, 7)}), testing::ElementsAre(BLUE, RED, RED));
}

class HalfSize : public Canvas {
protected:
    HalfSize() : Canvas(0.5) {}
};

TEST_F(HalfSize, CapturesFollowTheScaleAndTheStageButSnapshotsDoNot) {
    const auto image = put(make<Image>(make<Texture>(halves())), {100, 40});
    EXPECT_EQ(at(52, 22), RED);
    stage().setSize(300, 100);
    EXPECT_EQ(stage().capture().width(), 150);
    EXPECT_EQ(at(57, 22), GREEN);

    image->setAlpha(0.1);
    image->setScale(2);
    // The last two numbers place the cut's corner in the image's own units, without its scale or
    // alpha. Pixel 4,1 is texel 9,0 in the last red column, pixel 5,1 is the first green one, and
    // row 0 and column 15 lie just outside.
    const Bitmap own = snapshot(image, 30, 30, 5, -1);
    EXPECT_THAT((std::array{own.pixel(4, 0), own.pixel(4, 1), own.pixel(5, 1), own.pixel(15, 1)}),
                testing::ElementsAre(0, 0xFFFF0000, 0xFF00FF00, 0));
    // With both flags set the cut starts at 100,40 on the stage and the scale of 2 counts, so the
    // halves meet at pixel 20 and the surroundings are opaque black.
    const Bitmap placed = snapshot(image, 50, 50, 100, 40, true, true);
    EXPECT_THAT((std::array{placed.pixel(15, 5), placed.pixel(35, 35), placed.pixel(45, 5)}),
                testing::ElementsAre(0xFFFF0000, 0xFF00FF00, 0xFF000000));
    EXPECT_THROW(snapshot(image, 4097, 1), Error);
}

TEST_F(HalfSize, AFlattenedSpriteTurnsAboutItsPivot) {
    const auto flat = put(make<Sprite>(), {100, 100});
    put(make<Image>(make<Texture>(halves())), {40, 40}, flat);
    flat->setPivot(60, 60);
    flat->flatten();
    // The image ends at the pivot and covers 40 to 50 in the capture. Half a turn carries it
    // across to 50 to 60 with its colours swapped.
    EXPECT_EQ(std::pair(at(42, 45), at(47, 45)), std::pair(RED, GREEN));
    flat->setRotation(PI);
    EXPECT_EQ(std::pair(at(52, 55), at(57, 55)), std::pair(GREEN, RED));
}

// The time that this takes is measured by half_size_bench.
TEST_F(HalfSize, FiveHundredImagesAndTwentyTextsAreTwoDraws) {
    stage().setSize(1080, 1920);
    const auto texture = make<Texture>(Bitmap(71, 71, 0xFFFF0000));
    for (int i = 0; i < 500; ++i)
        put(make<Image>(texture), {i % 20 * 52.0, i / 20 * 70.0})->setAlpha(0.5);
    for (int i = 0; i < 20; ++i)
        put(make<TextField>(400, 60, "Moves left: " + std::to_string(i), "", 40, WHITE), {300, i * 90.0});
    stepFrames(1);
    EXPECT_EQ(screen().stats().batches, 2);
    // Pixel 10 is stage 20, under one half-transparent image. Pixel 30 is stage 60, where the
    // second image, from 52, overlaps the first, up to 71: 0.5 + 0.25 gives 0xC0.
    EXPECT_THAT(at(10, 10), Resembles(0x800000));
    EXPECT_THAT(at(30, 10), Resembles(0xC00000));
}

} // namespace
