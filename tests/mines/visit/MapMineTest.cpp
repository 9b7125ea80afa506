#include "mines/map/MapMine.h"

#include "MineTest.h"
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "engine/input/Input.h"
#include "shell/Language.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {
namespace {

using HintState = MapMine::HintState;
using Showroom::MINE;

class MineOnTheMap : public MineTest {
protected:
    static inline const std::vector<int> ALL_LEVELS{FIRST, FIRST + 1, FIRST + 2, FIRST + 3, FIRST + 4};

    static MapMine& mine() { return kit::node<MapMine>("MapMine1"); }
    static Point middle() { return mine().boundsIn(nullptr).center(); }
    static bool isRuin() { return kit::node<Sprite>("MapMine1/mine").children().front()->visible(); }

    /// A finger rests on the building.
    static void holdDown() {
        kit::press(middle());
        step(400);
    }
    /// It slides off, so that this is no tap.
    static void letGo() {
        kit::moveTo(middle() + Point{0, 40});
        kit::release();
    }
};

TEST_F(MineOnTheMap, IsARuinThatTellsItsLevelUntilThatIsPassed) {
    prepare(6);
    lookAtMine();
    EXPECT_TRUE(isRuin());
    EXPECT_EQ(mine().currentState(), HintState::None);
    holdDown();
    EXPECT_TRUE(seen("HintMineLevel"));
    EXPECT_EQ(textOf("HintMineLevel/tfLevel"), "Opens after level 6");
    Language::changeLanguage(LangManager::RU);
    EXPECT_EQ(textOf("HintMineLevel/txt"), LangManager::get("need_to_pass1"));
    kit::release();
    step(1000);
    EXPECT_FALSE(seen("HintMineLevel"));
    EXPECT_EQ(screenState().screen, MAIN_SCREEN);

    Showroom::changeUser({{"level", 7}, {"map_tutorial", false}});
    lookAtMine();
    EXPECT_FALSE(isRuin());
    EXPECT_TRUE(seen("HintMineLocked/logs"));
    enter();
}

TEST_F(MineOnTheMap, OpensWithTheLoginOfAPlayerWhoIsFurtherOn) {
    prepare(6);
    lookAtMine();
    Showroom::changeUser({{"level", 9}, {"map_tutorial", false}});
    EventManager::dispatch(ApplicationEvents(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    step(1000);
    firstMap().mapGoToMine(MINE, true);
    stepFrames(2);
    EXPECT_FALSE(isRuin());
    enter();
}

TEST_F(MineOnTheMap, ADragOrASecondFingerDoesNotEnter) {
    prepare(9);
    lookAtMine();
    kit::press(middle());
    kit::moveTo(middle() + Point{31, 0});
    kit::release();
    step(1000);
    EXPECT_EQ(screenState().screen, MAIN_SCREEN);

    kit::press(middle());
    input().down(2, 300, 600);
    stepFrames(1);
    kit::release();
    input().up(2);
    step(1000);
    EXPECT_EQ(screenState().screen, MAIN_SCREEN);
}

TEST_F(MineOnTheMap, ItsWheelIsTurnedFromTheBubbleAndCoolsDown) {
    prepare(9, ALL_LEVELS);
    lookAtMine();
    holdDown();
    EXPECT_EQ(textOf("HintMineProgress/MineLevel/txt"), "2");
    EXPECT_LE(kit::node("HintMineProgress").bounds().bottom(), kit::node("mineWheel").bounds().y + 1);
    letGo();
    EXPECT_FALSE(seen("HintMineProgress"));

    touch("mineWheel");
    touch("BtnSpinFree");
    touch("ButtonGrabShare");
    step(3000);
    dismissDialogs();
    EXPECT_GT(UserCraftItems::getCountById(Showroom::LOGS) + UserCraftItems::getCountById(Showroom::BARK), 0);
    EXPECT_EQ(mine().currentState(), HintState::Wait);
    EXPECT_TRUE(seen("HintMineProgress") && !seen("mineWheel"));

    CraftResources::updateMineTimeLeftToRestore(MINE, 5);
    step(3000);
    EXPECT_EQ(mine().currentState(), HintState::Wait);
    step(3000);
    EXPECT_TRUE(seen("mineWheel") && !seen("HintMineProgress"));
}

TEST_F(MineOnTheMap, LooksSevenTimesForThePackOfItsBubbles) {
    prepare(9);
    lookAtMine();
    AssetManagerZip& pack = *firstMap().mineAssets();
    for (const auto& [lateMs, hasBubbles] : {std::pair{2700, true}, {3100, false}}) {
        pack.purge();
        const auto late = make<MapMine>(firstMap().view(), *CraftResources::getMineData(MINE));
        late->addObjectAbove();
        step(lateMs);
        pack.enqueue(TesselAssets::packPath("HintMine"));
        pack.loadQueue([](double) {});
        step(2000);
        EXPECT_EQ(late->hintWheel() != nullptr, hasBubbles) << lateMs;
        late->dispose();
    }
}

} // namespace
} // namespace game
