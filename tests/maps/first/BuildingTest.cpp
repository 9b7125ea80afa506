// What the first world's map shows for a player's level.
#include "FirstMapTest.h"
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "maps/first/scenery/MapLocation.h"
#include "maps/first/scenery/MapLocationAnim.h"
#include "maps/first/scenery/MapPoints.h"
#include "maps/first/scenery/WitchAnimation.h"
#include "player/User.h"

namespace game {
namespace {

using testing::ElementsAre;

class FirstMapBuilding : public FirstMapTest {
protected:
    static std::vector<MapLocation*> locations() {
        std::vector<MapLocation*> found;
        for (DisplayObject* child : map().at(0)->asSprite()->children())
            if (auto* location = dynamic_cast<MapLocation*>(child))
                found.push_back(location);
        return found;
    }

    static bool isClouded(std::string_view piece) { return kit::node("CloudsHome").parent()->find(piece)->visible(); }

    static int decorations() { return map().at(1)->asSprite()->count(); }
};

TEST_F(FirstMapBuilding, ReachesALittleBeyondThePlayerAndCloudsCoverTheRest) {
    arriveAt(1008);
    const struct {
        int level;
        size_t locations;
        int lastButton;
        const char* lifted;
        const char* cloud;
    } cases[] = {
        {6, 3, 15, "CloudsPart0", "CloudsHome"},        {15, 3, 15, "CloudsHome", "CloudsPart5"},
        {16, 4, 30, "CloudsPart5", "CloudsPart4"},      {30, 4, 30, "CloudsPart5", "CloudsPart4"},
        {31, 4, 45, "CloudsPart4", "CloudsPart6"},      {61, 7, 75, "CloudsPart7", "CloudsPart8"},
        {121, 10, 135, "CloudsPart12", "CloudsPart15"}, {220, 16, 225, "CloudsPart22", "CloudsPart20"},
        {240, 16, 240, "CloudsPart20", "CloudsPart9"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.level);
        visit(expected.level);
        EXPECT_EQ(locations().size(), expected.locations);
        EXPECT_EQ(button(999).numberLevel(), expected.lastButton);
        EXPECT_EQ(button(0).numberLevel(), 1);
        EXPECT_FALSE(isClouded(expected.lifted));
        EXPECT_TRUE(isClouded(expected.cloud));
        step(500);
        EXPECT_TRUE(kit::reachable(button(expected.level).image()));
        EXPECT_TRUE((Rect{0, 130, 1080, 1700}).contains(avatar().boundsIn(nullptr).center()));
    }
}

TEST_F(FirstMapBuilding, LevelsStandBelowTheirNodesAndThePortalsButtonOnItsOwn) {
    arriveOnLevel(50);
    const MapPoints points(map().assets()->getObject("Points"));
    const std::string portal = LangManager::get("qw_btn");
    for (const auto& [name, node, drop] : {std::tuple{std::string("50"), "50", 48}, {portal, "Portal_4", 0}}) {
        const auto& button = kit::node<MapLevel>(name, &map());
        const Point corner = button.position() - Point{button.imageWidth(), button.imageHeight()} * 0.5;
        EXPECT_LT((corner - points.placeOf(points.getPointConfig(node), drop)).length(), 2) << name;
    }
}

TEST_F(FirstMapBuilding, TheAvatarStandsBesideItsLevelAndHidesNoNumber) {
    arriveAt(1008);
    for (const auto& [level, isToTheRight] : {std::pair{50, false}, {76, true}, {195, true}}) {
        visit(level);
        const Rect chip = avatar().bounds();
        EXPECT_FALSE(chip.contains(button(level).position())) << level;
        EXPECT_EQ(chip.x > button(level).x(), isToTheRight) << level;
    }
}

TEST_F(FirstMapBuilding, DecayLiesOnlyAlongTheLevelsAheadInThePlayersLocation) {
    arriveAt(1008);
    for (const auto& [level, count] : {std::pair{16, 8}, {20, 7}, {21, 6}, {30, 0}}) {
        visit(level);
        step(1000);
        EXPECT_EQ(decorations(), count) << level;
        EXPECT_EQ(has("RX_FX_THORN_ONE"), level <= 20);
    }
}

TEST_F(FirstMapBuilding, DecayGoesAtOnceWithALoginAndVanishesBeforeAWalk) {
    arriveAt(1008);
    visit(16);
    step(1000);
    player().setLevel(21);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    EXPECT_EQ(decorations(), 6);

    const std::vector<MapLocation*> all = locations();
    (*std::ranges::find_if(all, &MapLocation::animMap))->animMap()->hideAnimationPart(30);
    EXPECT_EQ(decorations(), 6);
    step(3000);
    EXPECT_EQ(decorations(), 0);
}

TEST_F(FirstMapBuilding, TheShortcutOpensItPastTheFirstLevel) {
    ASSERT_TRUE(start({.options = {.shortcut = Shortcut{.screen = MAIN_SCREEN}}}));
    step(5000);
    dismissDialogs();
    ASSERT_TRUE(Map::getInstance() && Display::isMapReady());
    EXPECT_TRUE(kit::reachable(button(2).image()));
    log->takeFaults(); // a shortcut has no servers to send its save to
}

TEST_F(FirstMapBuilding, ReportsReadyOnceOnTheBusAndOnceOnItself) {
    arriveAt(1008);
    Showroom::changeUser({{"level", 3}});
    std::vector<std::string> heard;
    EventManager::add(Map::MAP_IS_READY, log.get(), [&] { heard.push_back("bus"); });
    Display::switchScreen(MAIN_SCREEN);
    map().on(Map::MAP_IS_READY, log.get(), [&] { heard.push_back("map"); });
    step(2000);
    EXPECT_THAT(heard, ElementsAre("bus", "map"));
}

TEST_F(FirstMapBuilding, CoversWhatIsClosedForThePlayerOfALogin) {
    arriveAt(1008);
    visit(61);
    const double pushed = kit::node("CloudsPart8").x();
    for (const int level : {6, 61}) {
        player().setLevel(level);
        EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
        for (const char* piece : {"CloudsHome", "CloudsPart5", "CloudsPart7"})
            EXPECT_EQ(isClouded(piece), level == 6) << piece;
    }
    EXPECT_EQ(kit::node("CloudsPart8").x(), pushed);

    map().updateClouds();
    step(1000);
    EXPECT_FALSE(isClouded("CloudsPart7"));
    EXPECT_EQ(kit::node("CloudsPart8").x(), pushed);
}

TEST_F(FirstMapBuilding, IsBuiltAnewForASaveBeyondItsLocations) {
    arriveAt(1008);
    visit(6);
    player().setLevel(96);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    step(3000);
    EXPECT_EQ(map().getMapLevelByID(96)->numberLevel(), 96);
}

TEST_F(FirstMapBuilding, BecomesReadyWhicheverPackIsBroken) {
    arriveAt(1008);
    for (const char* pack : {"Clouds", "Location2", "Location1Bg", "AnimPortal", "BroomStandWave", "Points"}) {
        SCOPED_TRACE(pack);
        kit::replaceByEmptyPack(pack);
        visit(50);
        step(1000);
        kit::drag({540, 600}, {540, 1200});
        step(3000);
        EXPECT_FALSE(BackLoading::checkBackLoading());
    }
    EXPECT_FALSE(log->takeFaults().empty());
}

TEST_F(FirstMapBuilding, CanBeLeftAtAnyMomentOfItsLoading) {
    arriveOnLevel(50);
    for (int frames = 0; frames < 16; ++frames) {
        Display::switchScreen(MAIN_SCREEN);
        stepFrames(frames);
    }
    visit(50);
    EXPECT_EQ(locations().size(), 5u);
}

TEST_F(FirstMapBuilding, TheWitchFollowsTheViewAndRestsAmongTheClouds) {
    arriveOnLevel(20);
    auto& witch = kit::node<WitchAnimation>("witch");
    const Point perch = witch.position();
    const Sprite* restingLayer = witch.parent();
    scroll(-2500);
    ASSERT_TRUE(stepUntil([&] { return witch.state() == WitchAnimation::STATE_FLY; }, 2000));
    EXPECT_NE(witch.parent(), restingLayer);
    step(2500);
    EXPECT_EQ(witch.position(), perch + (Point{0, 2000}));
    EXPECT_EQ(witch.parent(), restingLayer);
    EXPECT_EQ(witch.state(), WitchAnimation::STATE_WAVE_STAND);
    EXPECT_EQ(kit::node("witchShadow").y(), witch.y() + 60);
    map().setWitchVisible(false);
    EXPECT_FALSE(kit::node("witchShadow").visible());
}

} // namespace
} // namespace game
