#include "LevelScreenTest.h"
#include "engine/time/Engine.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/FieldCursor.h"

#include <gmock/gmock.h>

namespace game {
namespace {

constexpr Slot MIDDLE{2, 2};
constexpr char BOSS[] = R"({"gameType": "boss", "bossHitPoints": 500, "victory": {"1": 1, "4": 1}})";
constexpr char COMBINATIONS[] = R"({"gameType": "domino", "victory": {}, "victoryScore": 9000,
    "domino": {"combinations": [{"id": 5, "type": "match4_comb", "amount": 9}]}})";

/// Supers and boosters, with only the art that the screen has loaded for the level and with its places to fly to.
class Effects : public LevelScreenTest {
protected:
    /// In place of the piece there; it is hit at once.
    static void setOff(int color) {
        FruitField& board = *game().field();
        board.delFruit(board.getFruitAt(MIDDLE));
        board.addFruit(FruitFactory::create(RANK_S + color), MIDDLE);
        game().taskManager()->addUrgentTask(make<TaskRemoveOne>(board.getCellAt(MIDDLE)), 10);
        game().taskManager()->addTask(make<TaskFall>(), 9);
        game().skipStep();
    }

    void playOut() {
        step(100);
        for (settle(); screen().checkUseSpecialItem();)
            makeMove();
        step(4000);
    }

    void expectAllAtRest() {
        EXPECT_TRUE(screen().isActive()) << concat(openDialog(), " ", game().taskManager()->toString());
        EXPECT_FALSE(screen().cursor().getCursor());
        EXPECT_EQ(engine().root()->scale(), 1);
        EXPECT_EQ(engine().root()->toGlobal({}), Point());
        for (const char* missing :
             {"image not found", "Not FOUND", "not created", "no texture", "no atlas", "skip animation"})
            EXPECT_FALSE(log->logged(missing)) << missing;
    }
};

class SuperOnLevel : public Effects, public testing::WithParamInterface<const char*> {};

TEST_P(SuperOnLevel, FindsItsArtAndLeavesTheScreenAtRest) {
    begin({});
    play(BOARD, GetParam());
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color) {
        SCOPED_TRACE(color);
        setOff(color);
        playOut();
        expectAllAtRest();
    }
}

constexpr const char* LEVEL_NAMES[] = {"Plain", "Boss", "Combinations"};
INSTANTIATE_TEST_SUITE_P(, SuperOnLevel, testing::Values("{}", BOSS, COMBINATIONS),
                         [](const auto& row) { return LEVEL_NAMES[row.index]; });

TEST_F(Effects, EveryBoosterFindsItsArtAndLeavesTheScreenAtRest) {
    begin({.mirelLevel = 1060});
    play(BOARD);
    for (const int booster : {BOOSTER_FIREBALL, BOOSTER_TORNADO, BOOSTER_FROZEN, BOOSTER_LIGHTING}) {
        SCOPED_TRACE(booster);
        const int owned = UserBoosters::getCountById(booster);
        UserBoosters::addToBooster(booster, 1);
        screen().boosters().press(booster);
        for (int choice = 0; choice < (booster == BOOSTER_TORNADO ? 2 : 1); ++choice) {
            step(2000);
            Finger::tap({choice, 2});
            step(700);
            screen().boosters().onBoosterApplyHandler();
        }
        playOut();
        expectAllAtRest();
        EXPECT_EQ(UserBoosters::getCountById(booster), owned);
    }
}

TEST_F(Effects, ABeigeBlowCountsEvenWhenThereIsNoBossToThrowItAt) {
    begin({});
    play(BOARD, BOSS);
    setOff(COLOR_WHITE);
    ASSERT_TRUE(stepUntil([] { return screen().getBossItemContainer(2)->find("superBiege") != nullptr; }, 2000));
    screen().panelBoss()->setName("elsewhere");
    step(3000);
    EXPECT_TRUE(log->logged("[TaskSuperBiege]::throwFiredItemToBoss - error"));
    EXPECT_EQ(game().bonusSuperScore(), 150);
}

} // namespace
} // namespace game
