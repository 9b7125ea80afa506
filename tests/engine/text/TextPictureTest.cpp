/*
 * Captures the stage after drawing text and checks pixels: glows, shadows, fading, scaling, the
 * glyph cache and the caret. `show` puts a white centred text on the stage, and the other helpers
 * read a fresh capture or compare two. Most checks measure areas of an exact colour or the largest
 * difference from a picture taken earlier.
 */
#include "engine/display/Shadow.h"
#include "engine/display/Stage.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextInput.h"
#include "engine/text/detail/FontSet.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

using namespace eng;

namespace {

constexpr Color RED = 0xFF0000;
constexpr Color BLUE = 0x0000FF;

class DrawnTexts : public kit::PictureTest {
protected:
    static constexpr int SIDE = 200;
    DrawnTexts() : PictureTest(SIDE, SIDE) {}

    static Ref<TextField> show(std::string text, double size, double box = SIDE) {
        const auto field = make<TextField>(box, box, std::move(text), "", size, WHITE);
        stage().add(field);
        return field;
    }

    /// The rectangle around the pixels of exactly that colour.
    static Rect areaOf(Color color) {
        const Bitmap picture = stage().capture();
        // Starts without a value because an empty rectangle at the origin would be drawn into the
        // result. If the colour doesn't occur, the result is empty.
        std::optional<Rect> area;
        for (int index = 0; index < SIDE * SIDE; ++index) {
            const Rect pixel{double(index % SIDE), double(index / SIDE), 1, 1};
            if ((picture.pixels()[size_t(index)] & WHITE) == color)
                area = area ? enclosing(*area, pixel) : pixel;
        }
        return area.value_or(Rect());
    }

    static Color colorAt(Point p) { return stage().capture().pixel(int(p.x), int(p.y)) & WHITE; }

    // Compares only the lowest channel, blue, which is present in both the white text and the blue
    // outline.
    static int largestDifference(const Bitmap& a, const Bitmap& b) {
        int largest = 0;
        for (size_t index = 0; index < a.pixels().size(); ++index)
            largest = std::max(largest, std::abs(int(a.pixels()[index] & 0xFF) - int(b.pixels()[index] & 0xFF)));
        return largest;
    }
};

TEST_F(DrawnTexts, StrongGlowsAreRoundLinesOneAroundTheOther) {
    const auto field = show("■", 100);
    const Rect square = areaOf(WHITE);
    const Rect measured = field->textBounds();
    const auto outer = make<Glow>(BLUE, 1, 20, 20, 20);
    // The second glow goes around the first: red reaches 8 beyond the square and blue 23. Neither
    // counts in the text's bounds.
    field->setFilters({make<Glow>(RED, 1, 10, 10, 20), outer});
    EXPECT_EQ(areaOf(WHITE), square);
    EXPECT_EQ(field->textBounds(), measured);
    EXPECT_NEAR(square.x - areaOf(RED).x, 8, 1);
    EXPECT_NEAR(square.y - areaOf(BLUE).y, 23, 1);

    const Point left{areaOf(BLUE).x, square.center().y};
    EXPECT_EQ(colorAt(left - Point{2, 0}), 0u) << "the edge is one pixel wide";
    // From the corner, (15, 15) is 21 away and within the 23 of the blue line, but (19, 19) is 27
    // away; a line with square corners would cover it.
    const Point corner{square.x, square.y};
    EXPECT_EQ(colorAt(corner - Point{15, 15}), BLUE);
    EXPECT_EQ(colorAt(corner - Point{19, 19}), 0u) << "the corner is round";

    outer->setColor(0x00FF00);
    EXPECT_EQ(colorAt(left), 0x00FF00u);
}

TEST_F(DrawnTexts, AnOutlinedTextFadesAsOnePicture) {
    const auto field = show("Wow!", 50);
    field->setFilters({make<Glow>(BLUE, 1, 8, 8, 20)});
    field->setPosition(0.3, -0.4);
    // If text and outline faded separately, the outline would show through the letters. Half of
    // the opaque picture is therefore the model for the stage at alpha 0.5.
    const auto expectHalfOfItself = [&] {
        stage().setAlpha(1);
        Bitmap halved = stage().capture();
        halved.fillRoundRect(0, 0, SIDE, SIDE, 0, 0, 0, 0.5);
        stage().setAlpha(0.5);
        EXPECT_LE(largestDifference(stage().capture(), halved), 3) << field->text();
    };
    expectHalfOfItself();

    const Bitmap before = stage().capture();
    field->setText("Oh");
    EXPECT_GT(largestDifference(stage().capture(), before), 100) << "the picture follows the text";
    expectHalfOfItself();
}

TEST_F(DrawnTexts, AShadowIsMovedAndFadesWithinItsBlur) {
    const auto field = show("■", 100);
    const Rect square = areaOf(WHITE);
    field->setFilters({make<Shadow>(30, 0, BLUE, 1, 10, 10)});
    // The shadow's right edge, where the blur has fallen to half. Comparing the whole colour with
    // 128 also shows that red and green are 0.
    const Point edge{square.right() + 30, square.center().y};
    EXPECT_EQ(colorAt(edge - Point{12, 0}), BLUE);
    EXPECT_NEAR(colorAt(edge), 128, 30);
    EXPECT_EQ(colorAt(edge + Point{11, 0}), 0u);
    EXPECT_EQ(colorAt({square.x - 2, edge.y}), 0u);
}

TEST_F(DrawnTexts, AScaledTextIsAsSharpAsALargeOneAndATweenTakesFewGlyphs) {
    const auto large = show("Жg", 80);
    const Bitmap expected = stage().capture();
    large->dispose();

    const auto small = show("Жg", 20, SIDE / 4);
    // The fractional position must not blur the text: at scale 4 it has to match the large one
    // drawn at (0, 0).
    small->setPosition(0.3, -0.4);
    tween(small, 1)->to("scale", 4);
    for (int frame = 0; frame < 62; ++frame) {
        stepFrames(1);
        stage().capture();
    }
    EXPECT_LE(largestDifference(stage().capture(), expected), 2);
    // Drawing two letters anew for each of the 62 frames would take over a hundred glyphs, so most
    // frames must reuse some of another size.
    EXPECT_LE(fonts().set().cache().count(), 10u);
}

TEST_F(DrawnTexts, SurviveAFullCacheAndALostContext) {
    show("Зелье", 50);
    const Bitmap expected = stage().capture();

    const auto giant = show("MWQ@%&ЖЩЮ", 1, 5000);
    giant->setPosition(-2500, -2500);
    size_t before = 0;
    // Each new size adds glyphs to the cache. The loop ends when a capture leaves fewer than
    // before, so the cache has been emptied and the first text needs its glyphs drawn again.
    for (double size = 320; fonts().set().cache().count() >= before; --size) {
        before = fonts().set().cache().count();
        giant->setFontSize(size);
        stage().capture();
    }
    giant->dispose();
    EXPECT_EQ(largestDifference(stage().capture(), expected), 0);

    engine().loseContext();
    stepFrames(2);
    EXPECT_EQ(largestDifference(stage().capture(), expected), 0);
}

TEST_F(DrawnTexts, BitmapGlyphsAreScaledPlacedAndMultipliedByTheColour) {
    fonts().addBitmap("Digits", make<Texture>(Bitmap(32, 32, 0xFFFFFF00)), R"(<font size="20" line="24" base="18">
        <glyph code="49" x="2" y="2" w="10" h="15" dx="1" dy="3" step="14"/><kern first="49" second="49" by="-2"/></font>)");
    const auto field = show("11", 40);
    field->setFontName("Digits");
    field->setHAlign("left");
    field->setVAlign("top");
    field->setColor(0xFF00FF);
    // Size 40 doubles the font's 20. The first glyph starts at 2 * 1 = 2, the second at 2 * (14 -
    // 2 + 1) = 26 and ends at 46, so the width is 44. Yellow times magenta leaves red.
    EXPECT_EQ(areaOf(RED), (Rect{2, 6, 44, 30}));
}

TEST_F(DrawnTexts, AnInputScrollsToItsBlinkingCaretAndStaysInItsBox) {
    const auto input = make<TextInput>(100, 50, "■■■■■■■■     ", "", 40, WHITE);
    input->setPosition(50, 50);
    stage().focus(input);
    input->setCaret(99);
    const Rect withCaret = areaOf(WHITE);
    EXPECT_GE(withCaret.x, 50);
    EXPECT_NEAR(withCaret.right(), 150, 1);
    // The caret is now in the dark half of its blink. Only the squares are left, and the blanks
    // after them keep the right half of the box empty.
    step(600);
    EXPECT_LT(areaOf(WHITE).right(), 100);
    input->setCaret(0);
    EXPECT_EQ(areaOf(WHITE).width, 100);
}

} // namespace
