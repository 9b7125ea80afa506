#include "MapTest.h"
#include "engine/formats/Numbers.h"
#include "engine/net/Http.h"
#include "kit/FakeNetwork.h"
#include "kit/Pictures.h"
#include "kit/SmallArt.h"
#include "social/friends/FriendsManager.h"

namespace game {
namespace {

class MapPictures : public MapTest {
protected:
    MapPictures() : MapTest({.backend = Backend::Offscreen, .scale = 0.5}) {}

    /// Also leaves the picture for a person to look at.
    static void expectNoGap(const std::string& name) {
        const Bitmap picture = stage().capture();
        kit::savePicture("map-" + name, picture);
        int dark = 0;
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x)
                dark += (picture.pixel(x, y) & 0xF8F8F8) == 0;
        EXPECT_LT(dark, picture.width()) << name;
    }
};

TEST_F(MapPictures, ArtOrCloudsFillTheScreenFromEndToEnd) {
    arriveAt(1002);
    UserLevels::setLevels(nullptr);
    for (const auto& [id, level] : {std::pair{"a", 1006}, {"b", 1003}, {"c", 1003}}) {
        const Ref<SocApiUser> person = kit::person(id);
        person->mirel_level = level;
        person->vip = level == 1006;
        FriendsManager::instance().addAppFriend(person);
    }
    for (const int level : {1001, 1008, 1050, lastLevel()}) {
        player().setMirelLevel(level);
        player().isSplashShowed = level > 1001; // or the map would start that level at once
        for (int won = 1001; won < level + (level == lastLevel()); ++won)
            UserLevels::addLevelWin(won, 100, won % 3 + 1);
        rebuildMap();
        dismissDialogs();
        step(1500);
        expectNoGap(std::to_string(level));
        scroll(3000, 250);
        expectNoGap(concat(level, "-top"));
    }
}

TEST_F(MapPictures, AFriendsPhotoShowsHoweverLateItComes) {
    constexpr Argb GREEN = 0xFF00FF00;
    arriveAt(1005);
    http().route("http://pics/late", {.afterMs = 8000, .body = kit::pngFile(60, 60, GREEN)});
    const Ref<SocApiUser> person = kit::person("a");
    person->mirel_level = 1004;
    person->photo = "http://pics/late";
    FriendsManager::instance().addAppFriend(person);
    rebuildMap();
    dismissDialogs();
    step(10'000);
    const Point middle = kit::node<Sprite>("friends", &map()).at(0)->boundsIn(nullptr).center() * 0.5;
    EXPECT_EQ(stage().capture().pixel(toInt32(middle.x), toInt32(middle.y)), GREEN);
}

} // namespace
} // namespace game
