#include "MineTest.h"
#include "mines/screen/MineGround.h"
#include "mines/screen/MineMapMarker.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/mine/MineController.h"

namespace game {
namespace {

using testing::ElementsAre;

class MineScreen : public MineTest {
protected:
    void visit(const std::vector<int>& won = {}) {
        prepare(9, won);
        lookAtMine();
        enter();
    }

    static MineGround& ground() { return kit::node<MineGround>("scrollContainer"); }
    static MineMapMarker& marker(int level) { return kit::node<MineMapMarker>(std::to_string(level), &ground()); }
    static Point placeOf(int level) { return ground().toGlobal(marker(level).face().center()); }
    static bool standsOn(int level) {
        return std::abs(kit::node("mapMyAvatar").bounds().center().x - marker(level).face().center().x) < 2;
    }
};

TEST_F(MineScreen, IsEnteredPlayedToItsWheelAndLeft) {
    visit();
    touch("Mine");
    step(1000);
    EXPECT_FALSE(openDialog()) << "no wheel before the five levels are won";
    kit::tap(placeOf(FIRST));

    for (int level = FIRST; level < FIRST + 4; ++level) {
        ASSERT_NO_FATAL_FAILURE(winByPlaying(level));
        EXPECT_TRUE(screenState().isMine());
        EXPECT_TRUE(standsOn(level));
        EXPECT_FALSE(kit::findNode("stars", &marker(level)));
        touch("BtnCloseViolet");
        ASSERT_TRUE(stepUntil([&] { return standsOn(level + 1); }, 10'000)) << level;
        ASSERT_TRUE(stepUntil([] { return bool(openDialog()); }, 3000)) << "the next level opens by itself";
        EXPECT_TRUE(kit::findNode("stars", &marker(level)));
        EXPECT_TRUE(kit::findNode("shine", &marker(level + 1)));
    }
    ASSERT_NO_FATAL_FAILURE(winByPlaying(FIRST + 4));
    EXPECT_THAT(log->takeFaults(), testing::Each(testing::HasSubstr("Boss Remove task")));
    EXPECT_FALSE(kit::findNode("mapMyAvatar"));
    touch("BtnCloseViolet");
    touch("BtnSpinFree");
    touch("ButtonGrabShare");
    step(3000);
    dismissDialogs();

    Display::mineLocation()->mapGoToMine();
    touch("Mine");
    EXPECT_TRUE(DialogManager::isPending(Dialogs::PopupWheel2));
    touch("BtnCloseViolet");
    touch("BtnExitMine");
    ASSERT_TRUE(stepUntil([] { return Display::mainMap() && Display::isMapReady(); }, 10'000));
    step(1000);
    EXPECT_TRUE(kit::reachable(&kit::node("MapMine1")));
    EXPECT_TRUE(seen("HintMineProgress"));
    EXPECT_FALSE(seen("BtnExitMine"));
    EXPECT_EQ(player().level(), 9);
}

TEST_F(MineScreen, ALevelOpensWithTheOneBeforeItAndTheLastWithAllFour) {
    visit({FIRST + 1, FIRST + 3});
    std::vector<bool> open;
    for (int level = FIRST; level < FIRST + 5; ++level)
        open.push_back(marker(level).levelOpen());
    EXPECT_THAT(open, ElementsAre(true, false, true, false, false));
    EXPECT_FALSE(kit::findNode("stars", &marker(FIRST + 1)));
    kit::tap(placeOf(FIRST + 1));
    step(1000);
    EXPECT_FALSE(openDialog());
}

TEST_F(MineScreen, ADragFromAMarkerGlidesToTheEdgeAndOpensNothing) {
    visit();
    EXPECT_EQ(ground().x(), 0);
    kit::press(placeOf(FIRST));
    kit::moveTo(placeOf(FIRST) + Point{-61, 50});
    kit::release();
    EXPECT_TRUE(Display::mineLocation()->isDrag());
    step(2000);
    EXPECT_EQ(ground().position(), (Point{-61, 0})) << "the last pixels are covered too";
    EXPECT_FALSE(openDialog());

    kit::drag({1000, 1100}, {20, 1100});
    step(2000);
    EXPECT_EQ(ground().x(), 1080 - 1800);
    EXPECT_FALSE(Display::mineLocation()->isDrag());
}

TEST_F(MineScreen, NobodyWalksAfterALevelThatWasWonBefore) {
    visit({FIRST, FIRST + 1});
    UserLevels::addLevelWin(FIRST + 1, 200, 3);
    Display::mineLocation()->meGo(FIRST + 1);
    EXPECT_TRUE(standsOn(FIRST + 2));
    EXPECT_TRUE(kit::findNode("stars", &marker(FIRST + 1)));
}

TEST_F(MineScreen, AMineWithoutArtCanBeLeft) {
    prepare(9);
    CraftResources::getMineData(Showroom::MINE)->locationName = "LocationMine_9";
    lookAtMine();
    enter();
    touch("BtnExitMine");
    EXPECT_TRUE(stepUntil([] { return Display::mainMap() && Display::isMapReady(); }, 10'000));
}

} // namespace
} // namespace game
