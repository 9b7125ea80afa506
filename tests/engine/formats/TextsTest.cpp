#include "engine/formats/Base64.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/UrlEncoding.h"

#include <gtest/gtest.h>

using namespace eng;

TEST(Numbers, AsShortestText) {
    const std::pair<double, const char*> cases[] = {
        {0.1 + 0.2, "0.30000000000000004"},
        {5.0, "5"},
        {-0.0, "0"},
        {-12.5, "-12.5"},
        {1e21, "1e+21"},
        {1.2345678901234568e20, "123456789012345680000"},
        {1e-6, "0.000001"},
        {1e-7, "1e-7"},
        {-1.5e-10, "-1.5e-10"},
        {NAN, "NaN"},
        {-INFINITY, "-Infinity"},
    };
    for (const auto& [number, written] : cases)
        EXPECT_EQ(text(number), written);
}

TEST(Numbers, FixedDigitsRoundingAndWrapping) {
    const std::tuple<double, int, const char*> cases[] = {{2.5, 0, "3"},      {-2.5, 0, "-3"},  {0.125, 2, "0.13"},
                                                          {1.005, 2, "1.00"}, {-0.0, 1, "0.0"}, {9.999, 2, "10.00"}};
    for (const auto& [number, digits, written] : cases)
        EXPECT_EQ(fixed(number, digits), written);
    EXPECT_EQ(roundHalfUp(-2.5), -2);
    EXPECT_EQ(toInt32(4294967296.0 * 3 + 2147483648.5), INT32_MIN);
    EXPECT_EQ(toUint32(-1.9), UINT32_MAX);
    EXPECT_EQ(toInt32(1e300), 0);
    EXPECT_EQ(toInt32(NAN), 0);
}

TEST(Numbers, OnlyAWholeNumberIsRead) {
    for (const char* notOne : {"", "-", ".", "1e", "1,5", "nan", "inf", "0x", "--1", "1 2"})
        EXPECT_FALSE(parseNumber(notOne)) << notOne;
    EXPECT_EQ(parseNumber("+.5e1"), 5);
    EXPECT_EQ(parseNumber("-1e999"), -INFINITY);
    EXPECT_EQ(parseNumber("0." + std::string(400, '0') + "1"), 0);
}

TEST(Checksums, KnownAnswers) {
    EXPECT_EQ(crc32("123456789"), 3421780262u);
    EXPECT_EQ(md5(Bytes()), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(Base64, BothWaysLenientAndStrict) {
    const std::pair<const char*, const char*> pairs[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {"\xFB\xFF\xFE", "+//+"}};
    for (const auto& [plain, coded] : pairs) {
        EXPECT_EQ(base64(plain), coded);
        EXPECT_EQ(fromBase64(coded), toBytes(plain));
    }
    const std::tuple<const char*, const char*, const char*> damaged[] = {
        {"Zm9v\nYm*Fy", "foobar", "foo"}, {"Zm9v=Y=mFy", "foobar", "foo"}, {"Zm8=YmFy", "fo", "fo"}};
    for (const auto& [coded, lenient, strict] : damaged) {
        EXPECT_EQ(fromBase64(coded), toBytes(lenient));
        EXPECT_EQ(fromBase64(coded, true), toBytes(strict));
    }
}

TEST(UrlEncoding, BothWays) {
    EXPECT_EQ(encodeComponent("a b%é"), "a%20b%25%C3%A9");
    EXPECT_EQ(encodeComponent("-_.!~*'()+&"), "-_.!~*'()%2B%26");
    EXPECT_EQ(decodeComponent("a+b%c3%A9"), "a+bé");
    EXPECT_EQ(decodeComponent("a+%2B", true), "a +");
    for (const char* broken : {"%", "a%2", "%2G", "%-1", "%C3"})
        EXPECT_THROW(decodeComponent(broken), FormatError) << broken;
}

TEST(Unicode, EncodingsAndWhatIsBroken) {
    EXPECT_EQ(toUtf16("aя宝😀"), u"aя宝😀");
    EXPECT_EQ(fromUtf16(u"aя宝😀"), "aя宝😀");
    EXPECT_EQ(utf16Length("aя宝😀"), 5u);
    EXPECT_EQ(fromUtf16(std::u16string{0xDE00, u'a', 0xD83D}), "\uFFFDa\uFFFD");
    EXPECT_TRUE(isValidUtf8("\uFFFD"));
    for (const char* broken : {"\x80", "\xC0\x80", "\xE5\xAE", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xFF"})
        EXPECT_FALSE(isValidUtf8(broken));
    EXPECT_EQ(toUtf32("\xE5z"), U"\uFFFDz");
}

TEST(Unicode, CaseAndOrder) {
    EXPECT_EQ(upper("ёжик œuf ÿ ção ñ ü straße 宝 ÷"), "ЁЖИК ŒUF Ÿ ÇÃO Ñ Ü STRASSE 宝 ÷");
    EXPECT_EQ(lower("ЁЖИК ŒUF Ÿ ÇÃO Ñ Ü ß 宝 ×"), "ёжик œuf ÿ ção ñ ü ß 宝 ×");
    EXPECT_EQ(compareNoCase("Зелье", "зЕЛЬЕ"), 0);
    EXPECT_LT(compareNoCase("a", "B"), 0);
    EXPECT_GT(compareUtf16("a", "B"), 0);
    EXPECT_LT(compareUtf16("a", "ab"), 0);
    EXPECT_LT(compareUtf16("😀", "\uFF21"), 0);
}
