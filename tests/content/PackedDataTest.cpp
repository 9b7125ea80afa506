// The configuration, texts, fonts and sounds of the built packs against what the inventory asks for.

#include "content/Inventory.h"
#include "content/Packs.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"
#include "engine/sound/Sound.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextField.h"
#include "kit/EngineTest.h"

#include <filesystem>
#include <freetype/freetype.h>

namespace content {
namespace {

using eng::Value;

class PackedData : public kit::EngineTest {
protected:
    /// The texts by token, for each language file.
    std::map<std::string, std::map<std::string, std::string>> languages() const {
        std::map<std::string, std::map<std::string, std::string>> tables;
        for (const auto& [file, bytes] : packs["localization"].files) {
            const eng::XmlNode root = eng::parseXml(bytes);
            for (const eng::XmlNode& token : root.children())
                tables[file][token.name()] = token.text();
        }
        return tables;
    }

    const Packs packs;
};

std::set<char32_t> lettersOf(const std::string& font) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Init_FreeType(&library);
    std::set<char32_t> letters;
    if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(font.data()), std::ssize(font), 0, &face) == 0) {
        FT_UInt glyph = 0;
        for (FT_ULong code = FT_Get_First_Char(face, &glyph); glyph; code = FT_Get_Next_Char(face, code, &glyph))
            if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) == 0)
                letters.insert(char32_t(code));
    }
    FT_Done_FreeType(library);
    return letters;
}

TEST_F(PackedData, DocumentsAreThereAndParse) {
    for (const Value& entry : inventory("config")) {
        const std::string file = std::filesystem::path(entry["file"].toText()).filename();
        if (!entry["pack"].isNone())
            EXPECT_TRUE(packs[entry["pack"].toText()].files.contains(file)) << file;
    }
    for (const auto& [name, pack] : packs.all()) {
        for (const auto& [file, bytes] : pack.files) {
            if (file.ends_with(".json"))
                EXPECT_NO_THROW(eng::parseJson(bytes)) << file;
            if (file.ends_with(".xml"))
                EXPECT_NO_THROW(eng::parseXml(bytes)) << file;
        }
    }
}

TEST_F(PackedData, EveryLevelOfMirelsWorldExistsAndHasItsPlaceOnTheMap) {
    constexpr int FIRST_OF_MIREL = 1001, LEVELS_A_LOCATION = 15;
    const Value levels = packs["config"].document("levels_android");
    const int count = packs["config"].document("locations_int")["data"]["mirelworld_max_level"].toInt();
    for (int level = FIRST_OF_MIREL; level < FIRST_OF_MIREL + count; ++level)
        EXPECT_TRUE(levels.has(std::to_string(level))) << level;
    EXPECT_FALSE(levels.has(std::to_string(FIRST_OF_MIREL + count))) << "raise mirelworld_max_level";
    EXPECT_GE(int(packs["MW_Config"].document("MW_Config").size()) * LEVELS_A_LOCATION, count);
}

TEST_F(PackedData, EveryLevelOfTheFirstWorldAndItsMineExistsAndEachLocationEndsWithABoss) {
    constexpr int FIRST_OF_MINE = 10000, LEVELS_A_MINE = 5, LEVELS_A_LOCATION = 15;
    const Value levels = packs["config"].document("levels_android");
    const auto expectRun = [&](int first, int count, int bossEvery) {
        for (int n = 1; n <= count; ++n) {
            const std::string level = std::to_string(first + n - 1);
            ASSERT_TRUE(levels.has(level)) << level;
            EXPECT_EQ(levels[level]["gameType"].toText() == "boss", n % bossEvery == 0) << level;
        }
    };
    expectRun(1, packs["config"].document("locations_int")["data"]["max_level"].toInt(), LEVELS_A_LOCATION);
    expectRun(FIRST_OF_MINE, LEVELS_A_MINE, LEVELS_A_MINE);
}

TEST_F(PackedData, WhatIsSoldOrWonHasItsIconAndItsWords) {
    auto icons = packs["Crystalls"].textures();
    icons.merge(packs["CommonElements"].textures());
    const auto english = languages().at("en.xml");
    for (const auto& [id, item] : packs["config"].document("boosters").entries()) {
        EXPECT_TRUE(icons.contains(item["photo"].toText())) << id;
        for (const char* ending : {"_name", "_hint"})
            EXPECT_TRUE(english.contains("booster_" + item["name"].toText() + ending)) << id;
    }
    for (const auto& [index, prize] : packs["config"].document("wheel_of_fortune_fb")["prizes"].entries()) {
        EXPECT_TRUE(icons.contains(prize["image"].toText())) << index;
        EXPECT_TRUE(english.contains(prize["name"].toText())) << index;
    }
}

TEST_F(PackedData, EveryLanguageHasEveryToken) {
    const std::vector<Value> tokens = inventory("texts");
    for (auto& [language, texts] : languages())
        for (const Value& token : tokens)
            EXPECT_NE(texts[token["name"].toText()], "") << language << " " << token["name"].toText();
}

TEST_F(PackedData, TheFontsHaveEveryLetterOfEveryText) {
    std::map<std::string, std::set<char32_t>> fonts;
    for (const Value& font : packs["application"].document("fonts").items())
        fonts[font["name"].toText()] = lettersOf(readSource("build/data/" + font["file"].toText()));
    for (const Value& font : inventory("fonts"))
        EXPECT_TRUE(fonts[font["name"].toText()].contains(U'7')) << font["name"].toText();

    // Only Russian leans on a fallback: a word in two faces would look patched.
    const std::map<std::string, std::string> special = {{"ru.xml", "Verdana"}, {"jp.xml", "Dom BoldC BT JP"}};
    for (const auto& [language, texts] : languages()) {
        const auto& letters = fonts[special.contains(language) ? special.at(language) : "Dom BoldC BT"];
        for (const auto& [token, text] : texts)
            for (const char16_t letter : eng::toUtf16(text))
                EXPECT_TRUE(letters.contains(letter)) << language << " " << token << " U+" << std::hex << int(letter);
    }
}

TEST_F(PackedData, TheFontsAreKerned) {
    for (const Value& font : packs["application"].document("fonts").items())
        eng::fonts().add(font["name"].toText(), eng::toBytes(readSource("build/data/" + font["file"].toText())));
    const std::tuple<const char*, std::string, std::string> pairs[] = {
        {"Dom BoldC BT", "T", "o"}, {"Dom BoldC BT", "A", "V"}, {"Verdana", "Г", "о"}, {"", "A", "V"}};
    for (const auto& [name, first, second] : pairs) {
        const auto widthOf = [font = name](const std::string& text) {
            return eng::make<eng::TextField>(1000, 200, text, font, 100)->textBounds().width;
        };
        EXPECT_LT(widthOf(first + second), widthOf(first) + widthOf(second) - 1) << name << " " << first << second;
    }
}

TEST_F(PackedData, TheFontsComeWithTheirLicences) {
    const std::string& notices = packs["application"].files.at("font-licences.txt");
    for (const char* words : {"Quicksand", "Manrope", "M+ FONTS", "DejaVu", "PERMISSION & CONDITIONS", "Bitstream"})
        EXPECT_THAT(notices, testing::HasSubstr(words));
}

TEST_F(PackedData, EverySoundIsInItsPackAndCanBePlayed) {
    for (const Value& sound : inventory("sounds")) {
        const auto& files = packs[sound["pack"].toText()].files;
        const std::string file = sound["name"].toText() + ".mp3";
        ASSERT_TRUE(files.contains(file)) << file;
        EXPECT_GT(eng::make<eng::Sound>(eng::toBytes(files.at(file)))->lengthMs(), 0) << file;
    }
}

} // namespace
} // namespace content
