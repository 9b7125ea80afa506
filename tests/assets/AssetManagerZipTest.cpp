/*
 * Tests how the asset manager turns queued packs, folders, single files and web addresses into
 * named textures, atlases, fonts, objects, XML and raw bytes. Sources are queued first, then
 * loadQueue() works them off while the simulated clock is stepped, and reports a ratio that must
 * end at 1 even when some of the input is broken. Further tests cover cancelling, lookup order,
 * who frees a texture, and the copy of a view that is made for Japanese.
 */
#include "assets/AssetManagerZip.h"

#include "assets/AssetName.h"
#include "core/text/FontManager.h"
#include "core/text/LangManager.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/text/Fonts.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "kit/SmallArt.h"

namespace game {
namespace {

using kit::atlasXml;
using kit::pngFile;
using kit::zipFile;
using testing::DoubleEq;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class AssetManager : public kit::EngineTest {
protected:
    // The ratios of several loads pile up in `progress`, so a test that loads twice has to clear
    // it between.
    void startLoading(const std::vector<std::string>& sources) {
        for (const std::string& source : sources)
            assets->enqueue(source);
        assets->loadQueue([this](double ratio) { progress.push_back(ratio); });
    }
    void load(const std::vector<std::string>& sources) {
        startLoading(sources);
        step(100);
        // The end must be told exactly once; a second 1 would make the caller go on twice.
        EXPECT_EQ(std::count(progress.begin(), progress.end(), 1), 1);
        EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
    }

    Ref<AssetManagerZip> assets = make<AssetManagerZip>();
    std::vector<double> progress;
    kit::LoggedErrors errors;
};

TEST(AssetNames, ComeFromTheLastPartOfThePath) {
    // The query is cut off before the last slash is searched, or the second case would be called
    // "2". Only the last dot splits off the extension, which turns to small letters, and an ending
    // with a blank in it is no extension.
    const char* const cases[][3] = {
        {"art/CommonElements.zip", "CommonElements", "zip"},
        {"a\\b/Ring.01.PNG?v=1/2.x", "Ring.01", "png"},
        {"notes", "notes", ""},
        {"odd.e xt", "odd.e xt", ""},
        {"PreloaderMob/", "", ""},
    };
    for (const auto& [path, name, extension] : cases) {
        EXPECT_EQ(AssetName(path).name, name) << path;
        EXPECT_EQ(AssetName(path).extension, extension) << path;
    }
}

TEST_F(AssetManager, TurnsEveryEntryOfAPackIntoItsKindOfAsset) {
    // The face is deliberately unlike the file name, since the font must be registered as
    // "Digits".
    const std::string font = "<font size='10' line='10' base='8' face='Other'><pages><page file='Digits.png'/></pages>"
                             "<glyph code='49' x='0' y='0' w='4' h='4' dx='0' dy='0' step='4'/></font>";
    kit::putFile("art/A.zip", zipFile({{"A/Digits.xml", toBytes(font)},
                                       {"A/Digits.png", pngFile(8, 8)},
                                       {"A/plain.PNG", pngFile(3, 4)},
                                       {"A/A.xml", toBytes(atlasXml("some/where/A.png?v=2", {"bell", "ring"}))},
                                       {"A/A.png", pngFile(20, 10)},
                                       {"A/A.json", toBytes(R"({"moves": 7})")},
                                       {"A/de.xml", toBytes("<texts/>")},
                                       {"A/notes.txt", toBytes("ignored")}}));
    load({"art/A.zip"});

    // Digits.png and A.png are missing here because the font and the atlas have taken them; only
    // the picture that nothing refers to becomes a texture of its own.
    EXPECT_THAT(assets->getTextureNames(), ElementsAre("bell", "plain", "ring"));
    EXPECT_EQ(assets->getTexture("plain")->height(), 4);
    EXPECT_EQ(assets->getTexture("ring")->width(), 20);
    EXPECT_THAT(assets->getTextureAtlasNames(), ElementsAre("A"));
    EXPECT_EQ(assets->getObject("A")["moves"], 7);
    EXPECT_THAT(assets->getXmlNames(), ElementsAre("de"));
    // Inside a pack an unknown kind such as notes.txt is passed over without an error, whereas a
    // single file of unknown kind is kept as bytes.
    EXPECT_THAT(assets->getByteArrayNames(), IsEmpty());
    EXPECT_TRUE(fonts().has("Digits"));
    EXPECT_THAT(errors.lines, IsEmpty());
}

TEST_F(AssetManager, PairsAnAtlasWithAPictureOfAnotherPackAndTellsEachStep) {
    kit::putFile("art/Xml.zip", zipFile({{"A.xml", toBytes(atlasXml("A.png", {"bell"}))}}));
    kit::putFile("art/Png.zip", zipFile({{"A.png", pngFile(10, 10)}}));
    startLoading({"art/Xml.zip", "art/Png.zip"});
    step(0);
    // The two packs share the first 0.9, so each has 0.45 and reports at 0.8 of it and at its end:
    // 0.36 and 0.45, then 0.45 + 0.36 = 0.81 and 0.9. The last tenth belongs to pairing the atlas.
    EXPECT_THAT(progress, ElementsAre(DoubleEq(0.36), DoubleEq(0.45), DoubleEq(0.81), DoubleEq(0.9)));

    progress.clear();
    step(2);
    EXPECT_THAT(progress, ElementsAre(DoubleEq(0.95)));
    step(1);
    EXPECT_EQ(progress.back(), 1);
    EXPECT_FALSE(assets->isLoading());
    EXPECT_TRUE(assets->getTexture("bell"));
    EXPECT_FALSE(assets->getTexture("A"));
}

TEST_F(AssetManager, EndsWhateverIsBroken) {
    kit::putFile("art/Junk.zip", "no archive");
    kit::putFile("art/Gone.zip", "removed once it is queued");
    kit::putFile("art/Mixed.zip",
                 zipFile({{"bad.json", toBytes("{")},
                          {"bad.png", toBytes("no picture")},
                          {"bad.mp3", toBytes("no sound")},
                          {"bad.atf", toBytes("no format of this system")},
                          {"Bad.png", pngFile(10, 10)},
                          {"Bad.xml", toBytes("<TextureAtlas imagePath='Bad.png'><region/></TextureAtlas>")},
                          {"Orphan.xml", toBytes(atlasXml("Orphan.png", {"x"}))},
                          {"good.json", toBytes("[1]")}}));
    std::vector<std::string> events;
    for (const char* type : {AssetManagerZip::PARSE_ERROR, AssetManagerZip::IO_ERROR, AssetManagerZip::SECURITY_ERROR})
        assets->on(type, nullptr,
                   [&](Event& event) { events.push_back(event.type + " " + *event.dataAs<std::string>()); });
    assets->enqueue("art/Gone.zip");
    // The file is there when it is queued and gone when it is read, which is an ioError.
    // Missing.zip was never there and raises no event.
    files().remove("art/Gone.zip");

    load({"art/Junk.zip", "art/Missing.zip", "art/Mixed.zip", "file:///etc/passwd"});

    EXPECT_THAT(events, testing::UnorderedElementsAre("ioError art/Gone.zip", "parseError art/Junk.zip",
                                                      "securityError file:///etc/passwd"));
    EXPECT_THAT(assets->getObjectNames(), ElementsAre("good"));
    EXPECT_THAT(assets->getTextureAtlasNames(), IsEmpty());
    EXPECT_EQ(errors.lines.size(), 8u) << testing::PrintToString(errors.lines);
    EXPECT_THAT(errors.lines, testing::Contains(HasSubstr("[AssetManagerZip]::onParseErrorZip - Parse error: ")));
}

TEST_F(AssetManager, UsesWhatIsLeftOfADamagedPackThatHasNoOther) {
    Bytes pack = zipFile({{"a.json", toBytes(R"({"a": "first"})")}, {"b.json", toBytes(R"({"b": "second"})")}});
    // Turns "first" into "girst", which is still valid JSON, so only the archive's checksum shows
    // the damage. The search works because the entry lies uncompressed in the archive.
    pack[asText(pack).find("first")] ^= 1;
    kit::putFile("art/A.zip", pack);
    load({"art/A.zip"});
    EXPECT_THAT(assets->getObjectNames(), ElementsAre("b"));
    // A damaged pack with no other copy to fall back on must not be deleted.
    EXPECT_TRUE(files().exists("art/A.zip"));
}

TEST_F(AssetManager, ReportsAnEmptyQueueAtOnceAndRefusesWhatHasNoSense) {
    startLoading({"art/Missing.zip"});
    // The missing file is not queued, so the queue is empty and 1 is reported inside loadQueue(),
    // before any step of the clock.
    EXPECT_THAT(progress, ElementsAre(1));
    EXPECT_THROW(assets->loadQueue({}), Error);
    EXPECT_THROW(assets->enqueueWithName("art/"), Error);
}

TEST_F(AssetManager, TakesSingleFilesByTheirContentAndFoldersWithAllBelowThem) {
    // A byte order mark and white space come before the bracket, and the extension says text; the
    // content alone must show that it is JSON.
    kit::putFile("data/list.txt", "\xEF\xBB\xBF \r\n[1, 2]");
    kit::putFile("data/deep/texts", "<texts/>");
    kit::putFile("data/blob.bin", "abc");
    kit::putFile("data/broken.json", "{");
    kit::putFile("data/.hidden.json", "{}");
    http().route("http://cdn/", HttpReply{.headers = {{"content-type", "image/png"}}, .body = pngFile(5, 5)});

    // The hidden file is skipped both within its folder and when it is named directly. The web
    // address yields the name "my face", with its %20 decoded and the query dropped.
    load({"data", "data/.hidden.json", "http://cdn/my%20face?size=5"});

    EXPECT_THAT(assets->getObjectNames(), ElementsAre("list"));
    EXPECT_THAT(assets->getXmlNames(), ElementsAre("texts"));
    EXPECT_EQ(*assets->getByteArray("blob"), toBytes("abc"));
    EXPECT_THAT(assets->getTextureNames(), ElementsAre("my face"));
}

TEST_F(AssetManager, ReadsThreeFilesAtATime) {
    http().route("http://cdn/", HttpReply{.afterMs = 10, .body = toBytes("{}")});
    startLoading({"http://cdn/1", "http://cdn/2", "http://cdn/3", "http://cdn/4"});
    step(5);
    // The replies take 10 ms, so at 5 ms the first three are still open and the fourth has to
    // wait.
    EXPECT_EQ(http().log().size(), 3u);
    step(50);
    EXPECT_EQ(assets->getObjectNames().size(), 4u);
}

TEST_F(AssetManager, ACancelledLoadNeverEndsAndTheManagerCanLoadAgain) {
    kit::putFile("art/A.zip", zipFile({{"A.png", pngFile(10, 10)}, {"A.xml", toBytes(atlasXml("A.png", {"bell"}))}}));
    // From the first bytes to the last atlas, wherever the purge comes.
    for (const double cancelAt : {0.5, 0.9, 0.95}) {
        assets->enqueue("art/A.zip");
        assets->loadQueue([&](double ratio) {
            // A purge comes from inside the progress callback, and after it no final 1 may follow.
            // The same manager serves all the rounds, so anything left by a cancelled load would
            // show up in the next one.
            EXPECT_LT(ratio, 1);
            // The small margin makes up for rounding, as a ratio added up from parts may fall just
            // short of 0.9 or 0.95.
            if (ratio >= cancelAt - 1e-9)
                assets->purge();
        });
        step(100);
        EXPECT_FALSE(assets->isLoading());
        EXPECT_THAT(assets->getTextureNames(), IsEmpty()) << cancelAt;
    }
    load({"art/A.zip"});
    EXPECT_TRUE(assets->getTexture("bell"));
}

TEST_F(AssetManager, FindsPlainTexturesFirstAndSortsWithoutCase) {
    assets->addTextureAtlas("A", kit::makeAtlas({"x2", "x10", "X3", "y"}));
    // An atlas that is null must not upset the searches below.
    assets->addTextureAtlas("failed lookup", nullptr);
    assets->addTexture("x2", makeTexture(99, 1, 0));

    // Names are compared letter by letter, so x10 stands before x2, and X3 sorts as if it were
    // small. x2 appears twice, once from the atlas and once as a plain texture.
    EXPECT_THAT(assets->getTextureNames(), ElementsAre("x10", "x2", "x2", "X3", "y"));
    std::vector<double> widths;
    for (const Ref<Texture>& texture : assets->getTextures("x"))
        widths.push_back(texture->width());
    // Both entries named x2 give the plain texture of width 99, since each name is looked up there
    // first. X3 is absent because the prefix, unlike the sorting, heeds case.
    EXPECT_THAT(widths, ElementsAre(20, 99, 99));
    EXPECT_FALSE(assets->getTexture("Y"));
}

TEST_F(AssetManager, FreesWhatItReplacesOrRemovesUnlessToldOtherwise) {
    const Ref<Texture> first = makeTexture(1, 1, 0), second = makeTexture(1, 1, 0);
    assets->addTexture("t", first);
    assets->addTexture("t", second);
    // Adding the same texture again must not free it, although replacing `first` by another did.
    assets->addTexture("t", second);
    assets->removeTexture("t", false);
    EXPECT_TRUE(first->disposed());
    EXPECT_FALSE(second->disposed());

    const Ref<Atlas> atlas = kit::makeAtlas({"bell"});
    assets->addTextureAtlas("A", atlas);
    assets->purge();
    EXPECT_TRUE(atlas->disposed());
    EXPECT_FALSE(assets->getTextureAtlas("A"));
}

TEST_F(AssetManager, HandsOutOneCopyWithTheAsianFontInJapanese) {
    assets->addObject("View", parseJson(R"({"children": [{"text": {"fontName": "Latin", "size": 3}}]})"));
    // Fetches the object anew on each call, since the answer depends on the current language.
    const auto fontName = [&] { return assets->getObject("View")["children"][0]["text"]["fontName"].toText(); };
    for (const char* language : {LangManager::EN, LangManager::JA})
        LangManager::addLangXML(parseXml("<texts/>"), language);

    LangManager::switchCurrentLang(LangManager::JA);
    EXPECT_EQ(fontName(), FontManager::FONT_ASIAN);
    // The Japanese copy is made once and handed out again, not built for each call.
    EXPECT_TRUE(assets->getObject("View").isSame(assets->getObject("View")));
    LangManager::switchCurrentLang(LangManager::EN);
    // The font was changed in the copy only, so the stored object still has its own.
    EXPECT_EQ(fontName(), "Latin");
    assets->removeObject("View");
    LangManager::switchCurrentLang(LangManager::JA);
    EXPECT_TRUE(assets->getObject("View").isNone()) << "the copy goes with it";
}

} // namespace
} // namespace game
