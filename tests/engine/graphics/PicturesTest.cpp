#include "engine/formats/Base64.h"
#include "engine/graphics/ImageCodec.h"
#include "kit/EngineTest.h"

#include <random>

using namespace eng;

namespace {

using Pictures = kit::EngineTest;

/// 4 × 16, interlaced: a red row, a blue one, the rest transparent.
constexpr const char* GIF = "R0lGODlhBAAQAPEAAP8AAAAA/wAAAAAAACH5BAEAAAIALAAAAAAEABAAQAIKhCGpy+0Bg5t0FQA7";
/// 16 × 8, red.
constexpr const char* JPEG =
    "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoHBwYIDAoMDAsKCwsNDhIQDQ4RDgsLEBYQERMU"
    "FRUVDA8XGBYUGBIUFRT/2wBDAQMEBAUEBQkFBQkUDQsNFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQU"
    "FBQUFBQUFBT/wAARCAAIABADAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAj/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QA"
    "FgEBAQEAAAAAAAAAAAAAAAAAAAcJ/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/aAAwDAQACEQMRAD8AnRDGqYD/2Q==";

Bytes png() {
    Bitmap bitmap(5, 4, 0xFFFF0000);
    bitmap.setPixel(1, 2, 0x8000FF00);
    return encodePng(bitmap);
}

std::vector<Bytes> files() {
    return {png(), fromBase64(GIF), fromBase64(JPEG)};
}

TEST_F(Pictures, AnInterlacedPngOf16BitsHasEveryRowInItsPlace) {
    const Bitmap picture =
        decodeImage(fromBase64("iVBORw0KGgoAAAANSUhEUgAAAAMAAAAFEAIAAAEohC0gAAAANUlEQVR42i2KWRUAQAgCjbJRiG"
                               "IUoi/D04/hciZnFxFcpWlGwsDYTtKl+3iPHdow1S4VtOEHdW8eAdUdDwQAAAAASUVORK5CYII="));
    for (int y = 0; y < 5; ++y)
        for (int x = 0; x < 3; ++x)
            EXPECT_EQ(picture.pixel(x, y), 0xFF000080 | x << 22 | y << 13) << x << ", " << y;
}

TEST_F(Pictures, AreToldByContentAndDecodeTheSameNowOrWhenRead) {
    for (const Decoding decoding : {Decoding::Now, Decoding::WhenRead}) {
        const Bitmap fromPng = decodeImage(png(), decoding);
        EXPECT_EQ(std::pair(fromPng.width(), fromPng.height()), std::pair(5, 4));
        EXPECT_EQ(fromPng.pixel(4, 3), 0xFFFF0000);
        EXPECT_EQ(fromPng.pixel(1, 2), 0x8000FF00);
        EXPECT_EQ(fromPng.pixels()[11], 0x80008000) << "premultiplied";

        const Bitmap gif = decodeImage(fromBase64(GIF), decoding);
        EXPECT_THAT((std::array{gif.pixel(0, 0), gif.pixel(3, 1), gif.pixel(0, 2)}),
                    testing::ElementsAre(0xFFFF0000, 0xFF0000FF, 0));

        const Bitmap jpeg = decodeImage(fromBase64(JPEG), decoding);
        EXPECT_EQ(jpeg.width(), 16);
        EXPECT_EQ(jpeg.pixel(15, 7) & 0xFFF8F8F8, 0xFFF80000);
    }
}

TEST_F(Pictures, ThatAreCutShortOrTooLargeFailOnEveryBackEnd) {
    Bytes wide = fromBase64(GIF);
    wide[7] = 0x10; // 4100 pixels
    for (const Decoding decoding : {Decoding::Now, Decoding::WhenRead}) {
        EXPECT_THROW(decodeImage(wide, decoding), Error);
        for (const Bytes& file : files())
            for (size_t size = 0; size + 2 < file.size(); ++size)
                EXPECT_THROW(decodeImage(ByteView(file.data(), size), decoding), Error) << size;
    }
}

TEST_F(Pictures, AFewBytesCannotAskForEndlessPassesOverAPicture) {
    Bytes progressive =
        fromBase64("/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDABALDA4MChAODQ4SERATGCgaGBYWGDEjJR0oOjM9PDkzODdASFxOQERX"
                   "RTc4UG1RV19iZ2hnPk1xeXBkeFxlZ2P/wgALCAAIAAgBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAf/aAAgBAQAA"
                   "AAE//8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQABBQJ//8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQAG"
                   "PwJ//8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQABPyF//9oACAEBAAAAEP8A/8QAFBABAAAAAAAAAAAAAAAA"
                   "AAAAAP/aAAgBAQABPxB//9k=");
    EXPECT_EQ(decodeImage(progressive, Decoding::Now).pixel(7, 7) & 0xFFF0F0F0, 0xFF707070);
    const Bytes pass(progressive.begin() + 124, progressive.begin() + 135);
    for (int repeats = 0; repeats < 100; ++repeats)
        progressive.insert(progressive.begin() + 124, pass.begin(), pass.end());
    EXPECT_THROW(decodeImage(progressive, Decoding::Now), Error);
}

TEST_F(Pictures, ThatAreDamagedEitherDecodeOrThrow) {
    std::mt19937 chance(1);
    for (const Bytes& file : files())
        for (int round = 0; round < 2000; ++round) {
            Bytes damaged = file;
            for (int hits = 1 + round % 3; hits > 0; --hits)
                damaged[chance() % damaged.size()] = static_cast<uint8_t>(chance());
            try {
                const Bitmap bitmap = decodeImage(damaged, Decoding::WhenRead);
                if (bitmap.width() * bitmap.height() < 100'000)
                    EXPECT_EQ(std::ssize(bitmap.pixels()), bitmap.width() * bitmap.height());
            } catch (const Error&) {
                continue;
            }
        }
}

TEST_F(Pictures, DecodedLaterReportOnceUnlessTheOwnerIsGone) {
    std::vector<int> widths;
    const auto note = [&](std::optional<Bitmap> bitmap) { widths.push_back(bitmap ? bitmap->width() : -1); };
    const auto owner = make<Object>();
    decodeImage(png(), note);
    decodeImage(toBytes("<html>"), note);
    decodeImage(png(), note, owner);
    owner->dispose();
    EXPECT_TRUE(widths.empty());
    step(0);
    EXPECT_THAT(widths, testing::ElementsAre(5, -1));
}

TEST_F(Pictures, CopyingReplacesPixelsWithinBothBitmapsAndLeavesCopiesAlone) {
    Bitmap row(4, 1);
    for (int x = 0; x < 4; ++x)
        row.setPixel(x, 0, 0xFF000001 + x);
    const Bitmap before = row;
    row.copy(row, {-1, 0, 100, 100}, 0, 0);
    EXPECT_THAT(row.pixels(), testing::ElementsAre(0xFF000001, 0xFF000001, 0xFF000002, 0xFF000003));
    row.copy(Bitmap(2, 2), {0, 0, 2, 2}, -1, -1);
    row.fillRect({3, -5, 1e300, 10}, 0);
    EXPECT_THAT(row.pixels(), testing::ElementsAre(0, 0xFF000001, 0xFF000002, 0));
    EXPECT_EQ(before.pixel(3, 0), 0xFF000004);
}

TEST_F(Pictures, DrawingStretchesAndPaintsOver) {
    Bitmap stripes(8, 8, 0xFF000000);
    for (int x = 0; x < 8; x += 2)
        stripes.fillRect({1.0 * x, 0, 1, 8}, 0xFFFFFFFF);
    Bitmap target(4, 4, 0xFF0000FF);
    target.draw(stripes, 1, 1, 1, 1);
    target.draw(stripes, 2, 2, 16, 16, false);
    target.draw(Bitmap(1, 1, 0x80FF0000), 0, 0, 1, 1);
    EXPECT_NEAR(target.pixel(1, 1) & 255, 128, 2) << "reducing skips no pixel";
    EXPECT_EQ(target.pixel(3, 3), 0xFFFFFFFF);
    EXPECT_EQ(target.pixel(0, 0), 0xFF80007F);
    EXPECT_EQ(target.pixel(0, 3), 0xFF0000FF);
}

TEST_F(Pictures, RoundCornersAreQuartersOfTheEllipse) {
    Bitmap cut(40, 20, 0xFF00FF00);
    cut.roundCorners(20, 10);
    Bitmap filled(40, 20);
    filled.fillRoundRect(0, 0, 40, 20, 20, 10, 0x00FF00);
    EXPECT_TRUE(std::ranges::equal(cut.pixels(), filled.pixels()));
    EXPECT_EQ(cut.pixel(1, 0) | cut.pixel(39, 19), 0u);
    EXPECT_EQ(cut.pixel(10, 0) & cut.pixel(0, 5) & cut.pixel(35, 16), 0xFF00FF00);
}

} // namespace
