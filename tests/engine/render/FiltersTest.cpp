/*
 * Checks colour matrices, glows, shadows, blurs and masks by the pixels they leave around simple
 * quads. The probes sit on both sides of an edge, so they fix how far an effect reaches as well as
 * its colour.
 */
#include "Canvas.h"

#include "engine/display/ColorMatrix.h"
#include "engine/display/Shadow.h"

using namespace eng;
using testing::ElementsAre;

namespace {

using Filters = Canvas;

TEST_F(Filters, ColorStepsAddUpAndAreCutOnlyAtTheEnd) {
    struct Case {
        Color before;
        void (*steps)(ColorMatrix&);
        Color after;
    };
    // Steps are gathered unclamped: 0.9 up and 0.9 down must return 0xC04080, although the sum
    // passes 1 in between. Tinting puts the brightness of a colour into the tint, so green gives
    // red 0.587 * 255 = 150, and the 0.2 added to each channel makes 0xC93333.
    const Case cases[] = {
        {RED, [](ColorMatrix& m) { m.saturation(-1); }, 0x4C4C4C},
        {BLACK, [](ColorMatrix& m) { m.brightness(0.15); }, 0x262626},
        {0xC04080, [](ColorMatrix& m) { m.brightness(0.9), m.brightness(-0.9); }, 0xC04080},
        {GREEN, [](ColorMatrix& m) { m.tint(RED), m.brightness(0.2); }, 0xC93333},
        {0x808080, [](ColorMatrix& m) { m.hue(0.3); }, 0x808080},
        {0xA06040, [](ColorMatrix& m) { m.hue(0.5), m.hue(0.5), m.hue(-1); }, 0xA06040},
    };
    const auto matrix = make<ColorMatrix>();
    const auto target = quad({10, 10, 20, 20}, 0);
    target->setFilter(matrix);
    for (const Case& c : cases) {
        matrix->reset();
        c.steps(*matrix);
        target->setColor(c.before);
        EXPECT_EQ(at(10, 10), c.after) << std::hex << c.before;
        EXPECT_EQ(at(9, 10), BLACK) << "what is transparent stays so";
    }
    matrix->reset();
    matrix->hue(2.0 / 3);
    target->setColor(RED);
    EXPECT_GT(at(10, 10) >> 8 & 255, at(10, 10) >> 16) << "red turns toward green";
}

TEST_F(Filters, AGlowLiesBehindTheObjectAndReachesExactlyAsFarAsItsBlur) {
    const auto glow = make<Glow>(BLUE, 1, 4, 0, 100);
    const auto target = quad({50, 50, 20, 20}, RED);
    target->setScale(2);
    target->setFilter(glow);
    // The blur counts in stage pixels, untouched by the target's scale of 2: the quad covers 50 to
    // 89 and the glow four more on each side.
    EXPECT_THAT((std::array{at(45, 60), at(46, 60), at(50, 60), at(89, 60), at(93, 60), at(94, 60)}),
                ElementsAre(BLACK, BLUE, RED, RED, BLUE, BLACK));
    EXPECT_THAT((std::array{at(60, 48), at(60, 49)}), ElementsAre(BLACK, BLUE));

    glow->setResolution(0.5);
    EXPECT_THAT((std::array{at(39, 60), at(44, 60), at(50, 60)}), ElementsAre(BLACK, BLUE, RED));
    target->setAlpha(0.5);
    // Faded before the glow was added, the red would let the blue behind it through.
    EXPECT_THAT(at(60, 60), Resembles(0x800000)) << "the object's alpha applies afterwards";
}

TEST_F(Filters, AShadowIsCastFromBeyondTheStageAndABlurSmears) {
    // The quad ends at -10, off the stage, but must still be drawn because its shadow falls on 10
    // to 30.
    quad({-30, 50, 20, 20}, RED)->setFilter(make<Shadow>(40, 0, WHITE, 0.5));
    quad({100, 100, 40, 40}, WHITE)->setFilter(make<Blur>(8, 1));
    EXPECT_THAT(at(20, 60), Resembles(0x808080));
    EXPECT_EQ(at(35, 60), BLACK);
    // A blurred edge is symmetric, so the pixels on either side of it add up to full white.
    EXPECT_NEAR((at(99, 120) & 255) + (at(100, 120) & 255), 255, 2);
    EXPECT_THAT((std::array{at(91, 120), at(120, 120), at(120, 98)}), ElementsAre(BLACK, WHITE, BLACK));
}

TEST_F(Filters, ACachedPictureIsKeptForEachTargetUntilAValueChanges) {
    const auto glow = make<Glow>(BLUE, 1, 3, 3, 100);
    const auto first = quad({10, 10, 20, 20}, RED), second = quad({100, 10, 20, 20}, GREEN);
    first->setFilter(glow);
    second->setFilter(glow);
    glow->cache();
    stepFrames(1);
    // These edits do not touch the glow, so the kept picture stays red. It still moves and turns
    // with its target, which now covers 30 to 50 across.
    first->setColor(WHITE);
    first->setPosition(50, 100);
    first->setRotation(PI / 2);
    stepFrames(100);
    EXPECT_THAT((std::array{at(40, 110), at(51, 110), at(110, 20)}), ElementsAre(RED, BLUE, GREEN));

    glow->setColor(GREEN);
    EXPECT_THAT((std::array{at(40, 110), at(51, 110)}), ElementsAre(WHITE, GREEN));
    glow->dispose();
    EXPECT_THAT((std::array{at(40, 110), at(51, 110)}), ElementsAre(WHITE, BLACK));
}

TEST_F(Filters, AMaskMultipliesAlphaAndIsNeitherShownNorTouched) {
    const auto container = put(make<Sprite>(), {50, 50});
    const auto content = quad({0, 0, 40, 40}, RED, container);
    const auto mask = quad({20, 0, 60, 20}, GREEN, container);
    const auto grey = make<ColorMatrix>();
    grey->saturation(-1);
    content->setFilter(grey);
    mask->setAlpha(0.5);
    container->setMask(mask);
    // Red turned grey is 0x4C, and the mask's alpha halves it to 0x26. Content and mask overlap
    // from 70 to 90 across and 50 to 70 down.
    EXPECT_THAT(at(80, 60), Resembles(0x262626));
    EXPECT_EQ(at(60, 60) | at(80, 80) | at(100, 60), BLACK);
    EXPECT_EQ(stage().targetAt({80, 60}), content);
    // Touches go by the content's own shape, even where the mask hides it.
    EXPECT_EQ(stage().targetAt({60, 80}), content);
    container->setMask(nullptr);
    EXPECT_THAT(at(100, 60), Resembles(0x008000));
}

} // namespace
