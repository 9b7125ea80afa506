#include "packer/Packer.h"
#include "kit/TemporaryFolder.h"
#include "packer/Bitmap.h"
#include "packer/Cache.h"
#include "packer/Delivery.h"
#include "packer/Drawer.h"
#include "packer/Halving.h"

#include <gmock/gmock.h>

namespace packer {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;

/// A tiny content folder: a toy of 8 × 2 units whose two parts are squares, the left one in the toy's colour.
class Workshop : public testing::Test {
protected:
    Workshop() {
        put("packs.json", R"({"entries": [
            {"name": "Toys{n}", "pattern": {"n": {"from": 1, "to": 3}}, "file": "art/Toys{n}.zip", "atlases": ["Box{n}"],
             "load": ["dialog"], "layouts": []},
            {"name": "Pieces", "pattern": null, "file": "art/Pieces.zip", "atlases": ["Pieces"], "load": ["level"],
             "layouts": []},
            {"name": "loose", "pattern": null, "file": null, "atlases": [], "load": ["boot"], "layouts": []}]})");
        put("art/palette.css", ".red .tint{fill:#f00} .blue .tint{fill:#00f}");
        put("art/moves.json", R"({"slide": {"pictures": 3, "each": 2, "groups": {
            "left": {"x": [0, 6]}, ".wing": {"in": [1, 1]}}}})");
        put("art/svg/toy.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 2" class="red">
            <xi:include href="lib.xml"/>
            <g id="left" data-pivot="1 1"><use href="#square" class="tint"/></g>
            <g id="right" class="far wing" data-pivot="7 1"><use href="#square" x="6" fill="#0f0"/></g></svg>)");
        put("art/svg/lib.xml", R"(<defs><rect id="square" width="2" height="2"/></defs>)");
        put("art/svg/plain.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"/>)");
        list(R"({"name": "Toy", "atlas": "Box1", "svg": "toy.svg", "w": 8, "h": 2, "moves": "slide"},
                {"name": "Plain", "atlas": "Box2", "svg": "plain.svg", "w": 4, "h": 4},
                {"name": "Splash", "pack": "loose", "svg": "plain.svg", "w": 4, "h": 4})");
        put("made/Toys1/notes.json", "{}");
    }

    void put(const std::string& file, const std::string& text) const { writeFile(root / file, text); }
    void list(const std::string& entries) const { put("art/pictures-toys.json", "[" + entries + "]"); }

    /// Pictures drawn, atlases built, files written.
    std::vector<int> pack(const std::string& data = "data", const std::string& cacheFolder = "cache") const {
        const Cache cache(root / cacheFolder);
        Packer packer(root / "packs.json", cache);
        packer.addArt(root / "art");
        packer.addFiles(root / "made");
        packer.write(root / data);
        return {packer.tally().pictures, packer.tally().atlases, packer.tally().files};
    }

    /// The top row of each texture of the list, a letter a pixel.
    std::map<std::string, std::string> rows() const {
        const Art art(root / "art");
        const Cache cache(root / "cache");
        std::map<std::string, std::string> rows;
        for (const Texture& texture : art.textures()) {
            const Bitmap bitmap = Bitmap::fromPng(readFile(Drawer(art, cache).draw({texture.picture}).front()));
            for (int x = 0; x < bitmap.width(); ++x) {
                const Pixel pixel = bitmap.at(x, 0);
                rows[texture.name] += pixel.a == 0 ? '.' : pixel.r ? 'r' : pixel.g ? 'g' : 'b';
            }
        }
        return rows;
    }

    const kit::TemporaryFolder folder;
    const Path root = folder.path();
};

TEST_F(Workshop, DrawsColoursPartsSectionsAndMoves) {
    list(R"({"name": "whole", "svg": "toy.svg", "w": 8},
            {"name": "blue", "svg": "toy.svg", "class": "blue", "w": 4, "h": 4},
            {"name": "part", "svg": "toy.svg", "part": "right", "w": 8, "h": 2},
            {"name": "section", "svg": "toy.svg", "view": "0 0 4 2", "w": 8, "h": 4},
            {"name": "Run", "svg": "toy.svg", "w": 8, "h": 2, "moves": "slide"})");
    const std::map<std::string, std::string> expected = {
        {"whole", "rr....gg"},   {"blue", "b..g"},        {"part", "......gg"},    {"section", "rrrr...."},
        {"Run0001", "rr....gg"}, {"Run0002", "rr....gg"}, {"Run0003", "..rr...."}, {"Run0004", "..rr...."},
        {"Run0005", "....rr.."}, {"Run0006", "....rr.."}};
    EXPECT_EQ(rows(), expected);
}

TEST_F(Workshop, DoesOnlyWhatAChangeAsksFor) {
    EXPECT_THAT(pack(), ElementsAre(4, 4, 5));
    EXPECT_THAT(pack(), ElementsAre(0, 0, 0));
    EXPECT_THAT(pack("other checkout"), ElementsAre(0, 0, 5));

    put("art/svg/lib.xml", R"(<defs><rect id="square" width="1" height="2"/></defs>)");
    EXPECT_THAT(pack(), ElementsAre(3, 2, 2));
    put("made/Toys1/notes.json", "[]");
    EXPECT_THAT(pack(), ElementsAre(0, 0, 2));
}

TEST_F(Workshop, GivesTheSameBytesEveryTime) {
    pack();
    pack("again", "empty cache");
    for (const char* file : {"art/Toys1.zip", "art/Toys2.zip", "loose/Splash.png"})
        EXPECT_EQ(readFile(root / "data" / file), readFile(root / "again" / file)) << file;
}

TEST_F(Workshop, SmallScreensGetSmallerArtButForTheBoard) {
    const auto isSmaller = [&](const char* pack) {
        return readFile(root / "data/art_SD" / pack) != readFile(root / "data/art" / pack);
    };
    const std::string piece = R"({"name": "Piece", "atlas": "Pieces", "svg": "toy.svg", "w": 8},)";
    const std::string toy = R"({"name": "Toy", "atlas": "Box1", "svg": "toy.svg", "w": 8})";
    list(piece + toy);
    pack();
    EXPECT_TRUE(isSmaller("Toys1.zip") && !isSmaller("Pieces.zip"));
    list(piece + R"({"name": "Icon", "atlas": "Pieces", "svg": "toy.svg", "w": 8, "panel": true},)" + toy);
    pack();
    EXPECT_TRUE(isSmaller("Pieces.zip"));

    Bitmap picture(3, 1);
    picture.at(0, 0) = {200, 0, 0, 255};
    picture.at(1, 0) = {0, 90, 0, 0};
    picture.at(2, 0) = {0, 0, 60, 80};
    writeFile(root / "picture.png", picture.toPng());
    const Bitmap half = Bitmap::fromPng(readFile(halved(root / "picture.png", Cache(root / "cache"))));
    EXPECT_EQ(half.width(), 2);
    EXPECT_EQ(half.at(0, 0), (Pixel{200, 0, 0, 128})) << "what is not seen has no colour";
    EXPECT_EQ(half.at(1, 0), (Pixel{0, 0, 60, 80}));
}

TEST_F(Workshop, LeavesNoPackWhoseSourcesAreGone) {
    pack();
    list("");
    pack();
    EXPECT_THAT(listFolder(root / "data/art"), ElementsAre(root / "data/art/Toys1.zip"));
    EXPECT_FALSE(fs::exists(root / "data/loose/Splash.png"));
}

TEST_F(Workshop, ListsAllPacksForTheServerAndShipsThoseOfTheStart) {
    const auto listOf = [&](const char* file) {
        writeDelivery(root / "data");
        return readFile(root / "data" / file);
    };
    const auto stamp = [](const std::string& list) { return list.substr(list.find("<version v=") + 12, 11); };
    for (const char* file :
         {"art/PreloaderMob.zip", "art/Toys.zip", "art_SD/PreloaderMob.zip", "config/config.zip", "sounds/old.zip"})
        put(std::string("data/") + file, "abc");
    const std::string all = listOf("version_AND_HD.xml"), shipped = listOf("AND/version_AND_HD.xml");
    EXPECT_THAT(all, testing::ContainsRegex(R"(<version v="[0-9]{10}" build="4">)"));
    EXPECT_THAT(all, testing::HasSubstr(R"(name="art/AND_HD/Toys.zip" v="900150983cd24fb0d6963f7d28e17f72" s="3")"));
    EXPECT_THAT(shipped, testing::Not(testing::ContainsRegex("build|Toys")));
    EXPECT_NE(stamp(shipped), stamp(all)) << "or the updater would see nothing to fetch";
    EXPECT_EQ(readFile(root / "data/AND/HD/PreloaderMob.zip"), "abc");
    EXPECT_THAT(listOf("version_AND_SD.xml"), testing::HasSubstr(R"(name="art/AND_SD/PreloaderMob.zip")"));
    EXPECT_THAT(listOf("version_AND_SD.xml"), testing::Not(testing::HasSubstr("Toys")));
    EXPECT_EQ(listOf("version_AND_HD.xml"), all);

    put("data/art/Toys.zip", "abd");
    EXPECT_NE(stamp(listOf("version_AND_HD.xml")), stamp(all));
    fs::remove(root / "data/sounds/old.zip");
    EXPECT_THAT(listOf("AND/version_AND_HD.xml"), testing::Not(testing::HasSubstr("old.zip")));
    EXPECT_FALSE(fs::exists(root / "data/AND/sounds/old.zip"));
}

TEST_F(Workshop, NamesWhatIsWrongInAList) {
    put("art/svg/loop.svg", R"(<svg><xi:include href="loop.svg"/></svg>)");
    const std::string toy = R"({"name": "Toy", "w": 8, "h": 2, "svg": "toy.svg", )";
    const std::pair<std::string, std::string> cases[] = {
        {toy + R"("atlas": "Box9"})", "holds the atlas Box9"},
        {toy + R"("pack": "Games"})", "no pack \"Games\""},
        {toy + R"("atlas": "Box1"}, )" + toy + R"("atlas": "Box1"})", "Box1 gets Toy twice"},
        {toy + R"("atlas": "Box1", "part": "tail"})", "toy.svg: there is no part tail"},
        {toy + R"("atlas": "Box1", "moves": "jump"})", "pictures-toys.json: there is no move jump"},
        {toy + R"("atlas": 1})", "pictures-toys.json: a key is missing"},
        {toy, "pictures-toys.json: line 1"},
        {R"({"name": "Toy", "w": 8, "svg": "gone.svg", "atlas": "Box1"})", "gone.svg"},
        {R"({"name": "Toy", "w": 8, "svg": "loop.svg", "atlas": "Box1"})", "includes itself"}};
    for (const auto& [entries, message] : cases) {
        list(entries);
        EXPECT_THAT([&] { pack(); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(message)));
    }
}

TEST(Track, FollowsItsCurve) {
    const std::tuple<const char*, std::vector<double>, double, double> cases[] = {
        {"linear", {0, 10, 30}, 0.75, 20}, {"easeIn", {0, 8}, 0.5, 1},  {"easeOut", {0, 8}, 0.5, 7},
        {"easeInOut", {0, 16}, 0.75, 15},  {"hold", {1, 2, 3}, 0.7, 3}, {"smooth", {0, 16, 32}, 0.25, 7},
        {"smooth", {0, 16, 0}, 0.25, 8},   {"easeIn", {5}, 0.9, 5}};
    for (const auto& [curve, values, time, expected] : cases)
        EXPECT_DOUBLE_EQ(Track(curve, values).at(time), expected) << curve;
}

} // namespace
} // namespace packer
