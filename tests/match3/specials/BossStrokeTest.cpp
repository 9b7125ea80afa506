#include "core/util/Printable.h"
#include "engine/display/Stage.h"
#include "engine/time/Run.h"
#include "kit/IdleMoveTest.h"
#include "kit/Packs.h"
#include "match3/elements/clouds/ColoredCloud.h"
#include "match3/elements/spirits/SpiritFruit.h"
#include "match3/search/FieldMath.h"
#include "match3/specials/boss/BossAim.h"
#include "match3/specials/boss/BossAnimation.h"
#include "match3/specials/boss/BossAttacks.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;

class Boss : public kit::IdleMoveTest {
protected:
    /// Red pieces hurt it.
    void fight(std::string_view drawing, const std::string& moreKeys = R"("bossAttack": [])") {
        playStill(drawing, R"({"gameType": "boss", "bossHitPoints": 999, )" + moreKeys + "}");
    }

    /// The numbers of the moves after which it struck; an "x" is a move that hurts it.
    std::vector<int> strikesIn(std::string_view moves) {
        std::vector<int> strikes;
        for (const char move : moves) {
            const int gate = game().nextBossLevel;
            game().damageToBossByStep = move == 'x';
            idleMove();
            if (game().nextBossLevel != gate)
                strikes.push_back(game().nextBossLevel - 1);
        }
        return strikes;
    }
};

TEST_F(Boss, StrikesAfterEveryMissAndEveryFifthMove) {
    fight("r # r # r\n r # r # r");
    EXPECT_THAT(strikesIn("xxxxxx.x.x"), ElementsAre(5, 7, 9, 10));
    game().skipStep();
    EXPECT_EQ(currentTask(), "TaskWait") << "a turn without a move brings no second strike";
}

TEST_F(Boss, FlinchesAtWhateverHurtsItAndCountsThatAsNoMiss) {
    const struct {
        const char* element;
        int goal;
        bool hurts = true;
    } CASES[] = {
        {"g", FRUIT_RED, false}, {"r", FRUIT_RED},     {"comb", HONEYCOMB},       {"cloud1", CLOUD},
        {"doll", VOODOO},        {"treasure1", JEWEL}, {"treasure1", FRUIT_RED},  {"rSpirit", SPIRIT},
        {"gun", FIREBALL},       {"g+maple1", MAPLE},  {"butterfly1", BUTTERFLY}, {"wS", FRUIT_RED},
        {"g+ice1", ICE_BLOCK},
    };
    for (const auto& [element, goal, hurts] : CASES) {
        SCOPED_TRACE(testing::Message() << element << " for " << goal);
        playStill(element,
                  concat(R"({"gameType": "boss", "bossHitPoints": 100, "bossAttack": [], "victory": {")", goal,
                         R"(": 100}, "elementsChances": {}, "elementsConfig": [{"x": 0, "y": 0, "enabled": false}]})"));
        for (int life = 0; life < SpiritFruit::START_LIFE; ++life)
            hit({0, 0});
        idleMove();
        EXPECT_EQ(game().nextBossLevel == 0, hurts) << "it strikes back";
        step(4000);
        EXPECT_EQ(screen().flinches > 0, hurts);
        EXPECT_EQ(game().countPercent() > 0, hurts);
    }
}

TEST_F(Boss, ARemovalHitsNeighboursButCountsForNothing) {
    fight("r comb\n b g", R"("elementsChances": {"3": 1, "6": 1, "2": 1})");
    idleMove();
    const std::vector<std::string> tasks = takeTasks();
    ASSERT_GE(tasks.size(), 3u);
    EXPECT_THAT(std::vector(tasks.begin(), tasks.begin() + 3),
                ElementsAre("TaskRemoveOneByBoss@2", "TaskRemoveOne@2", "TaskFall@1"));
    EXPECT_EQ(count(FRUIT_RED) + count(HONEYCOMB), 0);
    EXPECT_EQ(game().countPercent() + game().damageToBossByStep + collected(FRUIT_RED), 0);
    EXPECT_FALSE(screen().boosters().areBoostersLocked());
}

TEST_F(Boss, TheThirdMissInARowBringsAnAttackAndStartsTheCountAnew) {
    fight("r g b", R"("bossAttack": [150])");
    const auto leaves = [this] { return field().countFruits([](Fruit& fruit) { return fruit.cell()->isMaple(); }); };
    game().stepsBossNoDamage = 1;
    idleMove();
    EXPECT_EQ(leaves(), 0);
    beginIdleMove();
    EXPECT_EQ(game().stepsBossNoDamage, 0);
    ASSERT_TRUE(stepUntil([&] { return leaves() == 1; }, 2000));
}

TEST_F(Boss, APauseDoesNotLetTheCycleRunUnderTheStrike) {
    fight("r g");
    beginIdleMove();
    step(100);
    takeTasks();
    game().stop();
    game().resume();
    EXPECT_EQ(currentTask(), "TaskBossStroke");
    game().stop();
    step(3000);
    EXPECT_THAT(takeTasks(true), testing::IsEmpty());
    game().resume();
    settle();
    EXPECT_EQ(takeTasks().at(0), "TaskRemoveOneByBoss@2");
}

TEST_F(Boss, AStrikeEndsWithItsTargetOrItsLevel) {
    fight("r g");
    beginIdleMove();
    field().delFruit(at({0, 0}));
    settle();
    EXPECT_EQ(complaints("boss animation not found"), 1);

    fight("r g");
    beginIdleMove();
    step(300);
    game().restartLevel();
    step(3000);
    EXPECT_EQ(complaints("Boss Remove task"), 0);
}

TEST_F(Boss, AimsOnlyAtWhatItMayStrike) {
    const struct {
        const char* element;
        int attack;
        bool struck;
    } CASES[] = {
        {"g", CLOUD, true},         {"gS", CLOUD, true},        {"amulet1", CLOUD, true},     {"g+maple1", CLOUD, true},
        {"g+chain1", CLOUD, false}, {"g+fog", CLOUD, false},    {"g+<>^_r", CLOUD, false},    {"gBomb", CLOUD, false},
        {"gFrog", CLOUD, false},    {"flower1", CLOUD, false},  {"butterfly1", CLOUD, false}, {"comb", CLOUD, false},
        {"g-", MAPLE, true},        {"g+maple1", MAPLE, false}, {"g-", FOG, false},
    };
    for (const auto& [element, attack, struck] : CASES) {
        start(element, R"({"gameType": "boss", "bombsConfig": {}})");
        EXPECT_EQ(BossAim(game()).forAttack(attack) != nullptr, struck) << element << " " << attack;
    }
}

TEST_F(Boss, TakesOnlyOldSpecialPiecesOfItsColours) {
    fight("r| g- rL+chain1 # r rT");
    for (Fruit* fruit : field().getAllFruits())
        fruit->setLifeSteps(4);
    at({0, 0})->setLifeSteps(3);
    for (int draw = 0; draw < 10; ++draw) {
        EXPECT_EQ(BossAim(game()).oldSpecialPiece(), at({5, 0}));
        EXPECT_EQ(BossAim(game()).pieceOfStrikeColor(), at({4, 0}));
    }
    game().damageToBossByStep = 1;
    idleMove();
    const Fruit* old = at({5, 0});
    at({0, 0})->setLifeSteps(0);
    idleMove();
    EXPECT_FALSE(old->slot()) << "on an even move it goes before a plain piece";
}

TEST_F(Boss, WhatEachAttackLeaves) {
    const std::pair<int, const char*> CASES[] = {
        {109, "g+chain2"}, {110, "g+chain1"}, {131, "g"}, {150, "g+maple3"}, {152, "g+maple1"},
        {127, "g+fog"},    {71, "rBomb"},     {75, "g"},  {117, "comb"},
    };
    for (const auto& [code, result] : CASES) {
        fight("g", R"("bombsConfig": {}, "elementsChances": {"1": 1, "4": 1, "75": 1})");
        BossAttacks::addSpecElement(field(), *at({0, 0}), code);
        EXPECT_EQ(board(1), kit::tidy(result)) << code;
    }
    fight("g");
    BossAttacks::addSpecElement(field(), *at({0, 0}), RANK_BOMB);
    EXPECT_EQ(board(1), kit::tidy("g")) << "a level without bombsConfig gets no bomb";
    BossAttacks::addSpecElement(field(), *at({0, 0}), COLORED_CLOUD);
    EXPECT_EQ(the<ColoredCloud>({0, 0}).cloudColor(), COLOR_GREEN);
}

TEST_F(Boss, ABombOfAnyColourAvoidsAMatchWhereItCan) {
    fight("r r g b b", R"("bombsConfig": {}, "elementsChances": {"1": 1, "3": 1, "5": 1})");
    for (int strike = 0; strike < 10; ++strike) {
        BossAttacks::addSpecElement(field(), *at({2, 0}), RANK_BOMB);
        EXPECT_EQ(board(1), kit::tidy("r r yBomb b b"));
    }
    fight("r r g b b", R"("bombsConfig": {}, "elementsChances": {"1": 1, "5": 1})");
    BossAttacks::addSpecElement(field(), *at({2, 0}), RANK_BOMB);
    EXPECT_TRUE(at({2, 0})->isBomb());
}

TEST_F(Boss, AMatchThatItsBombCompletesIsTakenAtOnce) {
    int taken = 0;
    for (int strike = 0; strike < 10; ++strike) {
        fight("y+chain1 y+chain1 g y+chain1 y+chain1 g y+chain1 y+chain1 g",
              R"("bossAttack": [73], "bombsConfig": {}, "elementsChances": {"3": 1, "5": 1}, "victory": {"3": 1})");
        game().stepsBossNoDamage = 2;
        idleMove();
        EXPECT_THAT(FieldMath::getOpenCombinations(field()), testing::IsEmpty()) << board(1);
        taken += collected(FRUIT_YELLOW);
    }
    EXPECT_GT(taken, 0);
}

class BossFigure : public kit::EngineTest {
protected:
    BossFigure() : EngineTest(kit::withPacks()) {}
};

TEST_F(BossFigure, ASinglePlayReportsOnceWithArtOrWithout) {
    for (const bool withArt : {false, true}) {
        if (withArt)
            kit::loadBoardPacks();
        for (const char* state : {BossAnimation::ATTACK_STATE, BossAnimation::DAMAGE_STATE}) {
            int ends = 0;
            const auto figure = make<BossAnimation>(state, OnComplete([&] { ++ends; }, nullptr));
            EXPECT_EQ(figure->hasFrames(), withArt);
            stage().add(figure);
            step(5000);
            EXPECT_EQ(ends, 1) << state;
            figure->dispose();
        }
    }
}

} // namespace
} // namespace game
