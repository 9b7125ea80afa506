#include "match3/elements/guns/GunWitch.h"

#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/play/PlayedLevel.h"

namespace game {
namespace {

class WitchGun : public kit::LevelTest {
protected:
    /// It stands in the top left corner and points right. Nothing enters the board.
    void playWith(std::string_view drawing, const std::string& settings, const std::string& others = "") {
        play(withSpareMove(drawing), R"({"elementsChances":{},"bombsConfig":{"maxBomb":1,"quantity":20},
            "elementsConfig":[{"id":121,"x":0,"y":0,"angle":90,)" +
                                         settings + "}" + others + "]}");
    }
    /// Ends a turn as if it had had a move.
    void passTurn() {
        PlayedLevel::instance()->wasSwap = true;
        game().skipStep();
        settle();
    }
};

TEST_F(WitchGun, ASuperThatWaitsForThePlayersAimIsSpared) {
    playWith("witch r bS", R"("enabled":false,"105":100)");
    Fruit* super = at({2, 0});
    PlayedLevel::instance()->wasSwap = true;
    game().skipStep();
    runUntil("TaskGunWitchShot");
    super->damage({}); // as a match after the jump of a frog may
    settle();
    EXPECT_EQ(board(1), "witch cloud bS\n");
}

TEST_F(WitchGun, ItsVineFliesAlongItsLine) {
    playWith("witch r\n# b", R"("enabled":false,"105":100,"rotationAngle":135)");
    PlayedLevel::instance()->wasSwap = true;
    game().skipStep();
    const Sprite* gun = at({0, 0})->container();
    ASSERT_TRUE(stepUntil([&] { return gun->count() == 2; }, 5000));
    step(160);
    const Point way = field().toLocal(gun->at(0)->toGlobal({})) - Slot(0, 0).center();
    EXPECT_NEAR(way.x, way.y, 1e-6);
    EXPECT_NEAR(way.length(), 120, 15);
}

TEST_F(WitchGun, EachBulletTakesTheCellsThatSuitIt) {
    const struct {
        const char* bullets;
        const char* before;
        const char* after;
    } CASES[] = {
        {R"("105":0)", "witch r stone1 # g", "witch cloud2 stone1 # cloud2"},
        {R"("109":100)", "witch r gBomb b+chain1 y", "witch r+chain2 gBomb b+chain1 y+chain2"},
        {R"("152":100)", "witch r gBomb comb", "witch r+maple1 gBomb+maple1 comb"},
        {R"("141":100)", "witch r gBomb butterfly3", "witch flower4 flower4 butterfly3"},
        {R"("160":100)", "witch r rChest g", "witch rCloud rChest gCloud"},
        {R"("127":100)", "witch r g- b", "witch r+fog g- b+fog"},
        {R"("106":1,"109":1000)", "witch r cloud2 g", "witch cloud1 cloud2 cloud1"},
        {R"("116":100)", "witch r g", "witch r g"},
        {R"("7":100)", "witch r g", "witch r g"},
    };
    for (const auto& test : CASES) {
        SCOPED_TRACE(test.bullets);
        playWith(test.after, R"("period":9)");
        const std::string expected = board(1);
        playWith(test.before, std::string(R"("enabled":false,)") + test.bullets);
        passTurn();
        EXPECT_EQ(board(1), expected);
    }
}

TEST_F(WitchGun, ItShootsEveryPeriodAndTurnsOnFirst) {
    playWith("witch r\n"
             "g",
             R"("period":2,"110":100,"rotationAngle":135)");
    passTurn();
    EXPECT_EQ(board(2), "witch r\ng\n");
    passTurn();
    EXPECT_EQ(board(2), "witch r\ng+chain1\n");
}

TEST_F(WitchGun, WithoutATargetItStaysLoaded) {
    playWith("witch r+chain1", R"("period":2,"enabled":false,"109":100)");
    for (int turn = 0; turn < 2; ++turn)
        passTurn();
    field().getCellAt({1, 0})->burnAtCell();
    passTurn();
    EXPECT_EQ(board(1), "witch r+chain2\n");
}

TEST_F(WitchGun, WhatThePercentagesLeaveGoesToTheHighestCode) {
    const auto witch = make<GunWitch>(Value::object({{"127", 30}, {"106", 50}, {"period", 2}}));
    EXPECT_EQ(witch->getBulletByPersent(0.49), CLOUD);
    EXPECT_EQ(witch->getBulletByPersent(0.5), FOG);
    EXPECT_EQ(witch->getBulletByPersent(0.99), FOG);
}

TEST_F(WitchGun, OnlyGunsAndBoostersDestroyIt) {
    const auto begin = [this] { playWith("witch . gun", R"("period":9)", R"(,{"x":2,"y":0,"angle":270})"); };
    begin();
    for (const int initiator : {NO_INITIATOR, RANK_4H + 1, RANK_T + 1, FRUIT_BLUE_S, FRUIT_S_S})
        hit({0, 0}, initiator);
    const Ref<Fruit> witch = at({0, 0});
    ASSERT_TRUE(witch);
    hit({2, 0});
    EXPECT_FALSE(at({0, 0}));
    step(1000);
    EXPECT_TRUE(witch->disposed());

    begin();
    hit({0, 0}, NO_INITIATOR, BOOSTER_LIGHTING);
    EXPECT_FALSE(at({0, 0}));
}

} // namespace
} // namespace game
