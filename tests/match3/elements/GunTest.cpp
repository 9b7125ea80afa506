#include "match3/elements/guns/Gun.h"

#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

class Guns : public kit::LevelTest {
protected:
    /// Nothing enters the board, and shots are counted.
    void playWith(std::string_view drawing, const std::string& guns, const std::string& more = "") {
        play(withSpareMove(drawing),
             R"({"elementsChances":{},"victory":{"118":99},"elementsConfig":[)" + guns + "]" + more + "}");
    }
    Gun& gun(Slot slot) const { return dynamic_cast<Gun&>(*at(slot)); }
    int shots() const { return collected(FIREBALL); }
    void moveElsewhere() { swap({8, 7}, {8, 8}); }
};

TEST_F(Guns, PiecesOfItsColourAtItsSidesChargeIt) {
    playWith("r+tray r+tray b+tray\n"
             "r+tray gun    g y b",
             R"({"x":1,"y":1,"1":2,"angle":90,"enabled":false})");
    hit({0, 0});
    EXPECT_EQ(gun({1, 1}).currentCounter(), 2) << "a corner does not count";
    hit({2, 1});
    EXPECT_EQ(gun({1, 1}).currentCounter(), 2) << "nor another colour";
    hit({1, 0});
    EXPECT_EQ(gun({1, 1}).currentCounter(), 1);
    EXPECT_EQ(shots(), 0);

    takeTasks();
    hit({0, 1});
    EXPECT_EQ(shots(), 1);
    EXPECT_EQ(gun({1, 1}).currentCounter(), 2);
    EXPECT_EQ(gun({1, 1}).color(), COLOR_RED);
    EXPECT_FALSE(at({3, 1}) || at({4, 1}));
}

TEST_F(Guns, AShotRunsOutwardThenTheColourChangesThenPiecesFall) {
    playWith("gun g # y+>r", R"({"x":0,"y":0,"1":2,"5":4,"angle":90,"enabled":false})");
    const int before = gun({0, 0}).color();
    hit({0, 0});
    std::vector<std::string> tasks = takeTasks();
    tasks.resize(7);
    EXPECT_THAT(std::vector(tasks.begin() + 1, tasks.end()),
                ElementsAre("TaskGunShot@2", "TaskRemoveOne@2", "TaskDelay@2", "TaskRemoveOne@2",
                            "TaskGunChangeColor@2", "TaskFall@1"));
    EXPECT_NE(gun({0, 0}).color(), before);
    EXPECT_EQ(gun({0, 0}).currentCounter(), before == COLOR_RED ? 4 : 2);
}

TEST_F(Guns, AShotThatCountsScoresOnADominoLevel) {
    playWith("gun", R"({"x":0,"y":0,"angle":0,"enabled":false})", R"(,"gameType":"domino","victoryScore":9000)");
    hit({0, 0});
    EXPECT_EQ(shots(), 1);
    EXPECT_EQ(screen().score(), 50);
}

TEST_F(Guns, JewelsAndDoorsEndTheRay) {
    const struct {
        const char* row;
        int shots;
        const char* after;
    } CASES[] = {
        {"gun g stone1 b", 1, "gun . . b"}, {"gun g y+<r b", 1, "gun . y+<r b"}, {"gun+>r g y b", 0, "gun+>r g y b"}};
    for (const auto& test : CASES) {
        SCOPED_TRACE(test.row);
        playWith(test.row, R"({"x":0,"y":0,"1":2,"angle":90,"enabled":false})");
        hit({0, 0});
        EXPECT_EQ(shots(), test.shots);
        EXPECT_EQ(board(1), kit::tidy(test.after));
    }
}

TEST_F(Guns, AfterAMoveItTurnsToTheNextTargetButNeverToABasket) {
    playWith("#      g+tray\n"
             ".      gun b\n"
             "basket",
             R"({"x":1,"y":1,"1":9,"angle":180})");
    moveElsewhere();
    EXPECT_EQ(gun({1, 1}).aim().angle(), GunAim::UP);
}

TEST_F(Guns, ATurningGunFiresOnceATurnUnlessABoosterForcesIt) {
    for (const int booster : {NO_BOOSTER, BOOSTER_FIREBALL}) {
        playWith("gun b", R"({"x":0,"y":0,"1":9,"angle":0})");
        game().taskManager()->addTask(make<TaskRemoveOne>(at({0, 0}), Shape::None, NO_INITIATOR, booster), 5);
        hit({0, 0});
        EXPECT_EQ(shots(), booster == NO_BOOSTER ? 1 : 2);
        EXPECT_EQ(gun({0, 0}).aim().angle(), GunAim::RIGHT) << "its shot counts as a move";
    }
}

TEST_F(Guns, AFixedGunIsFreeAgainWhenTheLastOfItsShotsHasEnded) {
    playWith("gun b+chain2", R"({"x":0,"y":0,"5":1,"angle":90,"enabled":false})");
    for (const int initiator : {NO_INITIATOR, FRUIT_BLUE_S}) // the second shot overtakes the first
        game().taskManager()->addTask(make<TaskRemoveOne>(at({0, 0}), Shape::None, initiator), 5);
    hit({0, 0});
    EXPECT_EQ(shots(), 2) << "not by the piece that the last one has removed";
    hit({0, 0});
    EXPECT_EQ(shots(), 3);
}

TEST_F(Guns, FixedGunsBesideAWaitingSuperDoNotFireForEver) {
    playWith("gun bS gun",
             R"({"x":0,"y":0,"5":1,"angle":90,"enabled":false},{"x":2,"y":0,"5":1,"angle":270,"enabled":false})");
    hit({0, 0});
    EXPECT_EQ(shots(), 2);
}

TEST_F(Guns, AShotKicksTheBarrelBackAndLeavesItInItsPlace) {
    playWith("gun b", R"({"x":0,"y":0,"1":9,"angle":90})");
    Gun& shooter = gun({0, 0});
    const Sprite& container = *shooter.container();
    const DisplayObject& barrel = *container.at(0);
    for (int shot = 0; shot < 2; ++shot) {
        shooter.playShoot();
        EXPECT_NEAR(barrel.x(), -5, 1e-6);
        EXPECT_NEAR(barrel.y(), 0, 1e-6);
        step(300);
    }
    EXPECT_EQ(container.count(), 3) << "the first bullet flies on";
    step(700);
    EXPECT_EQ(barrel.position(), Point());
    EXPECT_EQ(container.count(), 1);
}

TEST_F(Guns, GunsThatShootEachOtherFireOnceEach) {
    playWith("gun g gun", R"({"x":0,"y":0,"angle":90,"enabled":false},{"x":2,"y":0,"angle":-90,"enabled":false})");
    hit({0, 0});
    EXPECT_EQ(shots(), 2);

    playWith("gun . gun\n"
             ".   # .\n"
             "gun . gun",
             R"({"x":0,"y":0,"angle":90,"enabled":false},{"x":2,"y":0,"angle":180,"enabled":false},
                {"x":2,"y":2,"angle":270,"enabled":false},{"x":0,"y":2,"angle":0,"enabled":false})");
    hit({0, 0});
    EXPECT_EQ(shots(), 4);
    hit({2, 2});
    EXPECT_EQ(shots(), 8) << "the next cycle has forgotten who hit whom";
}

TEST_F(Guns, AShotAlongAHiveTakesOneOfItsTwoLives) {
    playWith("hive\n=\ngun", R"({"x":0,"y":2,"enabled":false})");
    hit({0, 2});
    ASSERT_TRUE(at({0, 0}));
    hit({0, 2});
    EXPECT_FALSE(at({0, 0}));
}

TEST_F(Guns, UnsoundSettingsGiveAWorkingGun) {
    playWith("gun g", R"({"x":0,"y":0,"9":2,"2":0,"rotationAngle":460,"rotationEnabled":false})",
             R"(,"elementsChances":{"3":1,"4":0})");
    EXPECT_EQ(gun({0, 0}).color(), COLOR_YELLOW);
    EXPECT_EQ(gun({0, 0}).currentCounter(), Gun::DEFAULT_COUNTER);
    EXPECT_EQ(gun({0, 0}).aim().angle(), GunAim::RIGHT);
}

TEST_F(Guns, AShotEndsWithItsLevel) {
    playWith("gun g y b", R"({"x":0,"y":0,"angle":90})");
    game().taskManager()->addTask(make<TaskRemoveOne>(at({0, 0})));
    game().skipStep();
    runUntil("TaskGunChangeColor");
    step(100);
    playWith("gun g y b", R"({"x":0,"y":0,"angle":90})");
    step(2000);
    EXPECT_EQ(board(1), "gun g y b\n");
}

} // namespace
} // namespace game
