#pragma once

#include "../MapTest.h"
#include "maps/first/Map.h"

namespace game {

/// The whole program on the first world's map.
class FirstMapTest : public MapTest {
protected:
    using MapTest::MapTest;

    /// The levels before that one are won. The start that would open by itself is called off.
    void arriveOnLevel(int level) {
        arriveAt(1008);
        visit(level);
        kit::tap({1079, 1000});
        step(3000);
    }

    /// As the first main map of a run.
    static void visit(int level) {
        Showroom::changeUser({{"level", level}, {"isSplashShowed", true}});
        for (int won = 1; won < level; ++won)
            UserLevels::addLevelWin(won, 100, won % 3 + 1);
        screenState().needUpdatePoints = true;
        Display::switchScreen(MAIN_SCREEN);
        ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    }

    static Map& map() { return *Map::getInstance(); }
    static MapLevel& button(int level) { return *map().getMapLevelByID(level); }
    static Point onScreen(int level) { return map().toGlobal(button(level).position()); }
    static DisplayObject& avatar() { return kit::node("mapMyAvatar"); }
    static bool has(std::string_view name) { return kit::findNode(name, &map()); }
};

} // namespace game
