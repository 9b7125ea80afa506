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

TEST_F(MapPictures, NoFriendHidesADigitOfALevelsNumber) {
    arriveAt(1104, Value::object({{"level", 104}}));
    const auto pictureOf = [](int screen) {
        Display::switchScreen(screen);
        EXPECT_TRUE(stepUntil(Display::isMapReady, 10'000));
        step(1000);
        dismissDialogs();
        step(1500); // the sparks of the current level are gone
        return stage().capture();
    };
    for (const auto& [screen, number] : {std::pair{MIRELWORLD_SCREEN, "number1102"}, {MAIN_SCREEN, "number102"}}) {
        FriendsManager::instance().reset();
        const Bitmap alone = pictureOf(screen);
        const Ref<SocApiUser> person = kit::person("a");
        person->mirel_level = 1102;
        person->level = 102;
        FriendsManager::instance().addAppFriend(person);
        const Bitmap together = pictureOf(screen);

        const Rect area = kit::node(number).boundsIn(nullptr);
        int seen = 0, hidden = 0;
        for (int y = toInt32(area.y / 2); y < area.bottom() / 2; ++y)
            for (int x = toInt32(area.x / 2); x < area.right() / 2; ++x)
                if (alone.pixel(x, y) == 0xFFFFFFFF)
                    together.pixel(x, y) == 0xFFFFFFFF ? ++seen : ++hidden;
        EXPECT_GT(seen, 100) << number;
        EXPECT_EQ(hidden, 0) << number;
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
