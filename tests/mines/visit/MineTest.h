#pragma once

#include "../../maps/MapTest.h"
#include "player/catalog/CraftResources.h"
#include "player/model/UserCraftItems.h"
#include "showroom/Mines.h"
#include "widgets/map/FirstMapFace.h"

namespace game {

/// The whole program on the first world's map, with the sample catalog's mine on it.
class MineTest : public MapTest {
protected:
    static constexpr int FIRST = 10000; ///< the mine's first level

    using MapTest::MapTest;

    /// The player is on that level of the map, and has won these of the mine.
    void prepare(int level, const std::vector<int>& mineLevels = {}, int stars = 2) {
        arriveAt(1008);
        Showroom::openMines();
        Showroom::changeUser({{"level", level}, {"isSplashShowed", true}});
        for (const int won : mineLevels)
            UserLevels::addLevelWin(won, 100, stars);
    }

    static void goToMap() {
        Display::switchScreen(MAIN_SCREEN);
        ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    }

    /// The start that would open by itself is called off.
    static void lookAtMine() {
        goToMap();
        kit::tap({1079, 1000});
        step(1000);
        firstMap().mapGoToMine(Showroom::MINE, true);
        stepFrames(2);
    }

    static void enter() {
        kit::tap("MapMine1");
        ASSERT_TRUE(stepUntil([] { return screenState().isMine() && Display::isMapReady(); }, 10'000));
        step(1000);
    }

    /// Once a touch gets to it.
    static void touch(std::string_view path) {
        const auto isThere = [&] { return kit::findNode(path) && kit::reachable(kit::findNode(path)); };
        ASSERT_TRUE(stepUntil(isThere, 30'000)) << path;
        kit::tap(std::string(path));
    }

    /// From its start dialog to its win dialog, with moves to spare.
    void winByPlaying(int level) {
        Value entry = LevelParams::levelFile()[std::to_string(level)];
        entry.set("moveLimit", 200);
        touch(LevelParams::getLevelById(level)->isBossLevel() ? "BtnStartEmptyBoss" : "BtnPlay");
        ASSERT_TRUE(stepUntil([] { return inLevel() && !screenState().changingScreen; }, 10'000));
        for (settle(); inLevel() && !openDialog();)
            makeMove();
        ASSERT_TRUE(stepUntil([] { return !screenState().isGame() && openDialog(); }, 30'000)) << level;
    }

    static FirstMapFace& firstMap() { return *FirstMapFace::current(); }
};

} // namespace game
