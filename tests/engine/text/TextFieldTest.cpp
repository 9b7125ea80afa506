/*
 * Lays out text in fields and compares the measured bounds with sizes worked out by hand. Most
 * tests use a bitmap font with letters of equal width, so that widths count in columns of 8 and
 * heights in lines of 16. The others use the built-in font and compare fields with each other or
 * check the size that automatic scaling chose. Fonts are registered by name in `fonts()`, and a
 * field that already exists follows later changes there.
 */
#include "engine/text/TextField.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Value.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Fonts.h"
#include "engine/text/detail/BuiltInFont.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// A font in which every letter is `step` wide and a line 16 high at size 16; "A" and "V" move together by 4.
void addEvenFont(const std::string& name, std::u32string_view letters, int step = 8) {
    // Only the pair "AV" is kerned, not "VA", so "AVA" is 3 * 8 - 4 = 20 wide, or 2.5 columns.
    std::string xml = R"(<font size="16" line="16" base="12"><kern first="65" second="86" by="-4"/>)";
    for (const char32_t letter : letters)
        xml += "<glyph code='" + std::to_string(letter) + "' w='1' h='1' step='" + std::to_string(step) + "'/>";
    fonts().addBitmap(name, makeTexture(8, 8, 0xFFFFFFFF), xml + "</font>");
}

class Texts : public kit::EngineTest {
protected:
    Texts() { addEvenFont("Even", U"abAV 魔法だ。「"); }

    static Ref<TextField> even(std::string text, double width, double height = 160) {
        return make<TextField>(width, height, std::move(text), "Even", 16);
    }
};

TEST_F(Texts, BreakAtLineEndsBlanksAndIdeographs) {
    // `room` and `columns` count letters of 8. One break at the end adds no line, and "\r\n" is a
    // single break. Blanks at a break take no width, a no-break space keeps its neighbours
    // together, and a word wider than the box is cut, with at least one letter a line. "。" may not
    // begin a line and "「" may not end one, so "魔「法だ" in two columns becomes 魔, 「法, だ.
    const struct {
        const char* text;
        double room, columns, lines;
    } cases[] = {
        {"", 5, 0, 0},
        {"\r\n", 5, 0, 0},
        {"ab\r", 5, 2, 1},
        {"a\nab\rb\r\na", 5, 2, 4},
        {"a\r\rb", 5, 1, 3},
        {"aa bb", 5, 5, 1},
        {"aa bbb", 5, 3, 2},
        {"aaaaa     b", 5, 5, 2},
        {"a a\u00A0bbb", 5, 5, 2},
        {"a bbbbbbb", 5, 5, 3},
        {"ab", 0.5, 1, 2},
        {"魔法魔法だ", 3, 3, 2},
        {"魔法。", 2, 2, 2},
        {"魔法。魔法", 2, 2, 3},
        {"魔「法だ", 2, 2, 3},
        {"AVA", 5, 2.5, 1},
    };
    for (const auto& expected : cases) {
        const Rect bounds = even(expected.text, expected.room * 8)->textBounds();
        EXPECT_EQ(bounds.width, expected.columns * 8) << expected.text;
        EXPECT_EQ(bounds.height, expected.lines * 16) << expected.text;
    }
}

TEST_F(Texts, HaveEvenLinesOfWholePhrasesInTheMiddleOfTheirBox) {
    // Centred lines are evened out without adding any: "aa bb aa b" would fill 8 columns and leave
    // "b" alone, but becomes "aa bb" and "aa b", 5 wide. Phrases stay whole, so 魔法だ魔法だ魔法 breaks as
    // 3 + 5 and not as 4 + 4. Left-aligned text may be wider.
    const struct {
        const char* text;
        double room, columns, lines;
    } cases[] = {
        {"aa bb aa b", 8, 5, 2},       {"aa bb aa b aa bb", 8, 8, 2}, {"a\naa bb aa", 7, 5, 3},
        {"魔法だ魔法だ魔法", 7, 5, 2}, {"魔法魔法魔法", 5, 5, 2},     {"魔。魔法魔法", 5, 4, 2},
    };
    for (const auto& expected : cases) {
        const auto field = even(expected.text, expected.room * 8);
        EXPECT_EQ(field->textBounds().width, expected.columns * 8) << expected.text;
        EXPECT_EQ(field->textBounds().height, expected.lines * 16) << expected.text;
        field->setHAlign("left");
        EXPECT_GE(field->textBounds().width, expected.columns * 8) << expected.text;
    }
}

TEST_F(Texts, LieWhereTheyAreAlignedInABoxThatKeepsItsSize) {
    const auto field = even("ab\nabab", 100, 100);
    EXPECT_EQ(field->textBounds(), (Rect{34, 34, 32, 32}));
    field->setProp("hAlign", "right");
    field->setProp("vAlign", "top");
    field->setWidth(200);
    EXPECT_EQ(field->textBounds(), (Rect{168, 0, 32, 32}));
    field->setText("");
    field->setVAlign("bottom");
    EXPECT_EQ(field->textBounds(), (Rect{200, 100, 0, 0}));
    EXPECT_EQ(field->bounds(), (Rect{0, 0, 200, 100}));

    // Three lines of 16 set the height to 48. Without wrapping the one line is 64 wide and,
    // aligned right in a box of 20, starts at 20 - 64 = -44.
    field->setText("aa bb aa");
    field->setWidth(20);
    field->setAutoHeight(true);
    EXPECT_EQ(field->bounds(), (Rect{0, 0, 20, 48}));
    field->setWrap(false);
    EXPECT_EQ(field->textBounds(), (Rect{-44, 0, 64, 16}));
}

TEST_F(Texts, ShrinkToFitAndKeepTheWishedSize) {
    const auto field = make<TextField>(60, 40, "1234567890", "", 40);
    field->setAutoScale(true);
    EXPECT_LE(field->textBounds().width, 60);
    EXPECT_EQ(field->fontSize(), 40);
    EXPECT_EQ(field->shownSize(), 9);
    field->setText("1");
    field->setHeight(400);
    EXPECT_EQ(field->shownSize(), 40);

    // A break at the end must not make the text shrink either.
    field->setText("ab");
    const Rect withoutBreak = field->textBounds();
    field->setText("ab\r");
    EXPECT_EQ(field->textBounds(), withoutBreak);
}

TEST_F(Texts, ShrinkToTheLargestStepThatFits) {
    const std::string text = "Собери все зелья, before the moves run out!";
    for (double width = 40; width < 400; width += 23) {
        const auto field = make<TextField>(width, 90, text, "", 60.5);
        field->setAutoScale(true);
        // Finds the expected size by trial: the wrapped text must fit the height and "Собери",
        // measured in a box too wide to break it, must fit the width, since words aren't cut to
        // fit. Sizes go down from 60.5 in whole steps.
        const auto fits = [&](double size) {
            return make<TextField>(width, 90, text, "", size)->textBounds().height <= 90 &&
                   make<TextField>(1000, 90, "Собери", "", size)->textBounds().width <= width;
        };
        double size = 60.5;
        while (!fits(size))
            --size;
        EXPECT_EQ(field->shownSize(), size) << width;
    }
}

TEST_F(Texts, AreCutAtTheBoxWhenTheSmallestSizeIsTooLarge) {
    const auto field = even(std::string(100, 'a'), 21, 10);
    field->setAutoScale(true);
    EXPECT_EQ(field->shownSize(), 4);
    EXPECT_EQ(field->textBounds(), (Rect{0.5, 1, 20, 8}));
    field->setWrap(false);
    EXPECT_EQ(field->textBounds(), (Rect{0.5, 3, 20, 4}));
}

TEST_F(Texts, FindTheirFontsByNameAndTheirLettersInFallbacks) {
    const auto field = make<TextField>(500, 50, "a", "Late", 16, 0, true);
    const auto width = [&] { return field->textBounds().width; };
    const double builtIn = width();
    // The field falls back to the built-in font, and laying it out again doesn't log the missing
    // name a second time.
    field->setText("aa");
    EXPECT_EQ(width(), 2 * builtIn);
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("Late")));

    addEvenFont("Late", U"a", 20);
    EXPECT_TRUE(fonts().add("Late", toBytes(builtInFontFile())));
    EXPECT_EQ(width(), 40) << "a bitmap font comes first";
    // The field is bold, so a font named "Late Bold" is preferred to "Late" once it exists.
    addEvenFont("Late Bold", U"a", 30);
    EXPECT_EQ(width(), 60);

    field->setText("魔");
    EXPECT_GT(width(), 8) << "an empty box";
    addEvenFont("Wide", U"魔", 50);
    // Fallbacks are tried in order: the unknown name is passed over, and "Even" supplies the
    // letter before "Wide" can.
    fonts().setFallbacks({"Unknown", "Even", "Wide"});
    EXPECT_EQ(width(), 8);
}

TEST_F(Texts, DamagedFontsAreRefused) {
    EXPECT_FALSE(fonts().add("Even", toBytes("no font")));
    EXPECT_FALSE(fonts().add("Empty", {}));
    for (const char* xml : {"<font", "<font/>", "<other size='9'/>", "<font size='9'><glyph w='1'/></font>"})
        EXPECT_THROW(fonts().addBitmap("Even", makeTexture(8, 8, 0), xml), FormatError) << xml;
    // The refused fonts have not replaced the one already registered under this name.
    EXPECT_EQ(even("ab", 99)->textBounds().width, 16);
}

} // namespace
