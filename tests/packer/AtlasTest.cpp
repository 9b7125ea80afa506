#include "packer/Atlas.h"
#include "packer/Arrangement.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <pugixml.hpp>

namespace packer {
namespace {

/// A block in which no two pixels are alike, on transparent ground.
Bitmap block(int width, int height, Rect place, std::uint8_t blue) {
    Bitmap picture(width, height);
    for (int y = 0; y < place.h; ++y)
        for (int x = 0; x < place.w; ++x)
            picture.at(place.x + x, place.y + y) = {std::uint8_t(x), std::uint8_t(y), blue, 255};
    return picture;
}

/// A finished atlas, read as the engine reads it.
class Reader {
public:
    explicit Reader(const Atlas& atlas) : _sheet(atlas.finish()) { _xml.load_string(_sheet.xml.c_str()); }

    const Bitmap& image() const { return _sheet.image; }
    Rect region(const char* name) const {
        return {number(name, "x"), number(name, "y"), number(name, "w"), number(name, "h")};
    }
    Bitmap texture(const char* name) const {
        const Rect from = region(name);
        Bitmap whole(number(name, "fullW", from.w), number(name, "fullH", from.h));
        for (int y = 0; y < from.h; ++y)
            for (int x = 0; x < from.w; ++x)
                whole.at(number(name, "dx") + x, number(name, "dy") + y) = image().at(from.x + x, from.y + y);
        return whole;
    }

private:
    int number(const char* name, const char* key, int otherwise = 0) const {
        return _xml.child("TextureAtlas").find_child_by_attribute("name", name).attribute(key).as_int(otherwise);
    }

    Atlas::Sheet _sheet;
    pugi::xml_document _xml;
};

TEST(Atlas, GivesEveryPictureBackThoughBordersAreCutAndEqualOnesShareTheirPlace) {
    const std::map<std::string, Bitmap> pictures = {{"full", block(12, 9, {0, 0, 12, 9}, 1)},
                                                    {"inner", block(40, 30, {20, 5, 6, 4}, 2)},
                                                    {"moved & \"odd\"", block(50, 50, {3, 41, 6, 4}, 2)},
                                                    {"corner", block(20, 20, {15, 0, 5, 5}, 3)},
                                                    {"empty", Bitmap(30, 30)}};
    Atlas atlas("Things");
    for (const auto& [name, picture] : pictures)
        atlas.add(name, picture);
    const Reader reader(atlas);

    for (const auto& [name, picture] : pictures)
        EXPECT_TRUE(reader.texture(name.c_str()) == picture) << name;
    EXPECT_EQ(reader.region("inner"), reader.region("moved & \"odd\""));
    EXPECT_EQ(reader.region("inner").w, 6 + 2) << "one transparent pixel stays on each side";
    EXPECT_EQ(reader.region("empty").w, 1);
}

TEST(Atlas, RepeatsTheEdgesOfARegionAroundIt) {
    Atlas atlas("Tiles");
    const char* names[] = {"a", "b", "c", "d"};
    for (std::uint8_t i = 0; i < 4; ++i)
        atlas.add(names[i], block(8, 8, {0, 0, 8, 8}, i));
    const Reader reader(atlas);

    for (const char* name : names) {
        const Rect tile = reader.region(name);
        for (int y = tile.y - Atlas::PADDING; y < tile.bottom() + Atlas::PADDING; ++y)
            for (int x = tile.x - Atlas::PADDING; x < tile.right() + Atlas::PADDING; ++x)
                ASSERT_EQ(reader.image().at(x, y), reader.image().at(std::clamp(x, tile.x, tile.right() - 1),
                                                                     std::clamp(y, tile.y, tile.bottom() - 1)));
    }
}

TEST(Atlas, RefusesWhatIsTooLargeForATexture) {
    Atlas atlas("Wide");
    atlas.add("line", block(Atlas::LONGEST_SIDE, 1, {0, 0, Atlas::LONGEST_SIDE, 1}, 0));
    EXPECT_THROW(atlas.finish(), std::runtime_error);
}

TEST(Arrangement, IsTightAndWithoutOverlap) {
    std::vector<Rect> sizes;
    int area = 0;
    for (int i = 0; i < 120; ++i) {
        sizes.push_back({0, 0, 5 + i * 37 % 90, 5 + i * 53 % 70});
        area += sizes.back().w * sizes.back().h;
    }
    const Arrangement sheet = arrange(sizes, 600).value();

    EXPECT_LE(std::max(sheet.width, sheet.height), 600);
    EXPECT_LT(sheet.width * sheet.height, area * 1.15);
    for (size_t i = 0; i < sizes.size(); ++i) {
        const Rect& place = sheet.places[i];
        EXPECT_TRUE(place.w == sizes[i].w && place.h == sizes[i].h);
        EXPECT_TRUE((Rect{0, 0, sheet.width, sheet.height}.contains(place)));
        for (size_t j = 0; j < i; ++j)
            EXPECT_FALSE(place.overlaps(sheet.places[j]));
    }
    EXPECT_FALSE(arrange(sizes, 400));
}

} // namespace
} // namespace packer
