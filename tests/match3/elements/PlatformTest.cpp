/*
 * Checks how platforms, cells that travel along a route over holes, behave from turn to turn:
 * where they stand, what they carry and when they rest. A level is made from a text drawing and a
 * JSON list of routes, both handed to playWith(). beginTurn() fakes a move; turn() also runs it to
 * its end, while tests that care about the middle of a flight step the clock themselves. Most
 * results are read through topRow(), where a platform that leaves the top row shows as a hole.
 */
#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/play/PlayedLevel.h"

#include <gmock/gmock.h>

using namespace game;
using testing::Contains;

namespace {

class Platforms : public kit::LevelTest {
protected:
    void playWith(const char* drawing, const char* platforms) {
        play(withSpareMove(drawing), concat(R"({"groundConfig": [)", platforms, "]}"));
    }
    /// Lets the cycle run as after a real move.
    void beginTurn() {
        // The flag stands in for a swap, so a turn passes without any piece changing place.
        PlayedLevel::instance()->wasSwap = true;
        game().skipStep();
    }
    void turn() {
        beginTurn();
        settle();
    }
    /// The top row, one letter a slot: the piece on a platform, "c" for another cell.
    std::string topRow() const {
        std::string row;
        for (int x = 0; x < 5; ++x) {
            const Cell* cell = field().getCellAt({x, 0});
            // The colour number indexes the string, from 1 for "r" to 6 for "v". A flying cell
            // must hold a piece here, or there is no colour to ask for.
            row += !cell || cell->isWhiteCell() ? '-' : cell->isFlying() ? " rwygbv"[cell->fruit()->color()] : 'c';
        }
        return row;
    }
};

} // namespace

TEST_F(Platforms, FollowTheirRoutes) {
    // Routes are slot indexes, nine to a row: 10 is {1, 1} and 9 is {0, 1}, so the circle is out
    // of the top row for two turns. "slow and far" rests on turns 1 and 3 and goes three slots on
    // turns 2 and 4, turning round at the end: 0 to 3, then 4, 3, 2.
    const struct {
        const char* what;
        const char* drawing;
        const char* platforms;
        const char* turns;
    } cases[] = {
        {"there and back", "r+platform", R"({"x": 0, "y": 0, "period": 1, "path": [1, 2]})",
         "-r--- --r-- -r--- r---- -r---"},
        {"one way", "r+platform", R"({"x": 0, "y": 0, "period": 1, "path": [1, 2], "endPoint": true})",
         "-r--- --r-- --r-- --r--"},
        {"circle", "r+platform", R"({"x": 0, "y": 0, "period": 1, "path": [1, 10, 9], "circleMove": true})",
         "-r--- ----- ----- r----"},
        {"slow and far", "r+platform", R"({"x": 0, "y": 0, "period": 2, "speed": 3, "path": [1, 2, 3, 4]})",
         "r---- ---r- ---r- --r--"},
        {"stopped by a tray", "r+platform # g+tray", R"({"x": 0, "y": 0, "period": 1, "speed": 2, "path": [1, 2]})",
         "-rc-- -rc--"},
        {"a group", "r+platform g+platform", R"({"x": 0, "y": 0, "period": 1, "slaves": [1], "path": [1]})",
         "-rg-- rg---"},
        {"a group at the edge", "r+platform g+platform", R"({"x": 1, "y": 0, "period": 1, "slaves": [0], "path": [0]})",
         "rg---"},
        {"in a line", "r+platform g+platform",
         R"({"x": 0, "y": 0, "period": 1, "path": [1]}, {"x": 1, "y": 0, "period": 1, "path": [2]})", "-rg-- rg---"},
        {"head on", "r+platform g+platform",
         R"({"x": 0, "y": 0, "period": 1, "path": [1]}, {"x": 1, "y": 0, "period": 1, "path": [0]})", "rg--- rg---"},
        {"for one slot", "r+platform # g+platform",
         R"({"x": 0, "y": 0, "period": 1, "path": [1]}, {"x": 2, "y": 0, "period": 1, "path": [1]})",
         "-rg-- rg--- -rg--"},
        {"a follower with a route", "r+platform g+platform",
         R"({"x": 0, "y": 0, "period": 1, "path": [9]}, {"x": 1, "y": 0, "period": 1, "slaves": [0], "path": [2]})",
         "-rg-- rg---"}};
    for (const auto& c : cases) {
        playWith(c.drawing, c.platforms);
        std::string seen;
        // The expected text sets the number of turns: 23 characters are four rows of five and
        // three spaces.
        while (seen.size() < std::string_view(c.turns).size()) {
            turn();
            seen += (seen.empty() ? "" : " ") + topRow();
        }
        EXPECT_EQ(seen, c.turns) << c.what;
    }
}

TEST_F(Platforms, CarryAllThatLiesOnThemAndReopenTheFall) {
    playWith(R"(r+platform+chain2+ice2+<>^_g #
                #                            #
                b                            y)",
             R"({"x": 0, "y": 0, "period": 1, "path": [1]})");
    // The cell object itself travels, so it is fetched before the turn; afterwards {0, 0} is a
    // hole.
    const Cell* platform = field().getCellAt({0, 0});
    beginTurn();
    step(300);
    EXPECT_NEAR(platform->x(), HALF_CELL, 10);
    EXPECT_EQ(platform->iceEffect()->x(), platform->x());
    EXPECT_EQ(platform->fruit()->x(), platform->x());

    game().stop(); // a dialog
    // Longer than the rest of the flight, which still has to arrive after the pause.
    step(1000);
    game().resume();
    settle();
    EXPECT_EQ(board(1), "# r+chain2+ice2+platform+<>^_g\n");
    EXPECT_EQ(platform->iceEffect()->slot(), Slot(1, 0));
    EXPECT_TRUE(field().isCloseDoorsArea({1, 0}));
    EXPECT_FALSE(field().isCloseDoorsArea({0, 0}));
    EXPECT_TRUE(field().isWhiteCell({0, 0}));
    EXPECT_THAT(takeTasks(), Contains("TaskFall@10"));
}

TEST_F(Platforms, RestWithoutAMoveAndStopWithTheirLevel) {
    playWith("r+platform # # y", R"({"x": 0, "y": 0, "period": 1, "path": [1]})");
    // With a period of 1 a turn would have moved the platform, but a booster does not count as
    // one.
    useBooster(BOOSTER_FIREBALL, {{3, 0}});
    EXPECT_EQ(topRow(), "r--c-");

    beginTurn();
    // The restart comes in mid-flight. The long step after it gives a leftover flight time to
    // shift the new board.
    step(300);
    game().restartLevel();
    step(1000);
    EXPECT_EQ(topRow(), "r--c-");
}
