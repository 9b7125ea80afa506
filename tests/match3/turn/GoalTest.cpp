#include "kit/LevelTest.h"

#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "match3/turn/goals/BossVictory.h"
#include "match3/turn/goals/CollectVictory.h"
#include "match3/turn/goals/DominoVictory.h"
#include "rules/LevelParams.h"
#include "standin/Finger.h"

namespace game {
namespace {

using Goals = kit::LevelTest;

TEST_F(Goals, TakeAndCountWhatBelongsToThem) {
    const struct {
        int goal, type, bonus;
        bool taken;
        int counted;
    } cases[] = {
        {FRUIT_RED, FRUIT_RED, 2, true, 3},
        {FRUIT_RED, RANK_4H + COLOR_RED, 0, true, 1},
        {FRUIT_RED, RANK_FROG + COLOR_RED, 0, true, 1},
        {FRUIT_RED, RANK_STAMP + COLOR_RED, 0, true, 1},
        {FRUIT_RED, FRUIT_BLUE, 0, false, 0},
        {RANK_GRADATION2 + FRUIT_RED, FRUIT_RED, 0, false, 0},
        {RANK_GRADATION2 + FRUIT_RED, FRUIT_RED, 1, true, 1},
        {RANK_GRADATION2 + FRUIT_RED, FRUIT_RED, 2, false, 1},
        {RANK_GRADATION3 + FRUIT_RED, FRUIT_RED, 2, true, 1},
        {RANK_BOMB, RANK_BOMB + COLOR_BLUE, 0, true, 1},
        {FLOWERS, FLOWER_3, 0, true, 1},
        {CLOUD, COLORED_CLOUD + COLOR_RED, 0, false, 0},
    };
    for (const auto& [type, element, bonus, taken, counted] : cases) {
        const Ref<VictoryCondition> goal = make<CollectVictory>(type, 10);
        EXPECT_EQ(goal->isCondition(element, bonus), taken) << type << " " << element << " +" << bonus;
        goal->change(element, 1 + bonus);
        EXPECT_EQ(goal->count(), counted) << type << " " << element << " +" << bonus;
    }
}

TEST_F(Goals, AreMetOnlyTogetherAndSurplusDoesNotHideWhatIsMissing) {
    const auto chain = make<VictoryCondition>();
    EXPECT_TRUE(chain->check());
    EXPECT_EQ(chain->completePercent(), 100);
    chain->add(make<CollectVictory>(FRUIT_RED, 2));
    chain->add(make<CollectVictory>(RANK_GRADATION3 + FRUIT_BLUE, 1));
    chain->change(FRUIT_RED, 7);
    EXPECT_FALSE(chain->check());
    EXPECT_EQ(chain->count(), 7);
    EXPECT_EQ(chain->completePercent(), 66);
    EXPECT_TRUE(chain->isConditionForGradation(RANK_TIME + COLOR_BLUE));
    EXPECT_FALSE(chain->isConditionForGradation(FRUIT_GREEN));
    chain->change(FRUIT_BLUE, 3);
    EXPECT_TRUE(chain->check());
}

TEST_F(Goals, OfABossShareOneCountAndAddThePlayersDamage) {
    player().bossDamageBoost = 2;
    const auto chain = make<VictoryCondition>();
    for (const int type : {FRUIT_RED, RANK_BOMB, FLOWERS, BUTTERFLY})
        chain->add(make<BossVictory>(type, 12));
    chain->change(RANK_BOMB + COLOR_RED);
    EXPECT_EQ(chain->count(), 6) << "once as red and once as a bomb";
    chain->change(BUTTERFLY);
    chain->change(PUZZLE);
    EXPECT_EQ(chain->count(), 6);
    chain->change(FLOWERS);
    EXPECT_EQ(chain->count(), 9);
    EXPECT_TRUE(chain->isCondition(PUZZLE));
    EXPECT_FALSE(chain->check());
    chain->change(FRUIT_RED, 3);
    EXPECT_TRUE(chain->check());
    EXPECT_EQ(chain->limitedCount(), 12);
}

TEST_F(Goals, OfCombinationsTakeOnePieceOfEachMatch) {
    const Ref<VictoryCondition> goal = make<DominoVictory>(CombinationParam{3, Shape::Line4, 2, COLOR_YELLOW});
    EXPECT_FALSE(goal->countCombinationItems(FRUIT_RED, Shape::Line4));
    EXPECT_FALSE(goal->countCombinationItems(FRUIT_YELLOW, Shape::Line3));
    for (int piece = 0; piece < 4; ++piece) {
        EXPECT_FALSE(goal->isCondition(FRUIT_YELLOW, 0, Shape::Line4));
        EXPECT_TRUE(goal->countCombinationItems(FRUIT_YELLOW, Shape::Line4));
    }
    EXPECT_TRUE(goal->isCondition(FRUIT_YELLOW, 0, Shape::Line4));
    EXPECT_FALSE(goal->isCondition(FRUIT_YELLOW, 0, Shape::Line4));
}

TEST_F(Goals, OfAColourAlsoTakeThePiecesOfACombination) {
    play(withSpareMove("v v g v\ny w v y"), R"({"gameType": "domino", "victory": {"6": 10},
        "elementsChances": {"1": 1, "3": 1, "5": 1},
        "domino": {"combinations": [{"id": 0, "type": "match4_comb", "amount": 1}]}})");
    swap({2, 1}, {2, 0});
    EXPECT_EQ(collected(COLOR_NONE), 1);
    EXPECT_EQ(collected(COLOR_VIOLET), 4);
}

TEST_F(Goals, ScoreADominoLevelInPoints) {
    play(withSpareMove("b b g b\ny w b y\nb g w r"), R"({"gameType": "domino", "victory": {}, "victoryScore": 1000,
        "elementsChances": {"1": 1, "3": 1, "6": 1},
        "domino": {"combinations": [{"id": 5, "type": "match4_comb", "amount": 3}]}})");
    swap({2, 1}, {2, 0});
    EXPECT_EQ(collected(COLOR_BLUE), 1);
    EXPECT_EQ(screen().score(), 400);
    hit({0, 2});
    EXPECT_EQ(screen().score(), 410) << "a piece of the goal's colour, outside its shape";
    EXPECT_EQ(game().countPercent(), 41);
}

TEST_F(Goals, CountAsAPieceLeavesAndShowAsItLands) {
    play(withSpareMove("r3 g r"), R"({"victory": {"4": 5, "1": 9}})");
    hit({0, 0});
    const GoalSlots::Goal& shown = screen().goalSlots().goals().at(screen().getContainerIndex(FRUIT_RED, 0));
    EXPECT_EQ(collected(FRUIT_RED), 3);
    EXPECT_EQ(shown.count, 0);
    EXPECT_EQ(screen().flyingFruits().size(), 1u);
    step(2000);
    EXPECT_EQ(shown.count, 3);
    EXPECT_TRUE(screen().flyingFruits().empty());
}

/// From 7 on the number is shown at full size.
TEST_F(Goals, TheNumberOverAMatchLeavesOutWhatStays) {
    for (const auto& [first, size] : {std::pair{"r", 1.0}, {"rSpirit", 0.75}, {"r+chain2", 0.75}}) {
        play(withSpareMove(concat(first, " r3 g\nb w r3")), R"({"victory": {"1": 99}})");
        Finger::drag({2, 1}, {2, 0});
        runUntil("TaskRemove3");
        ASSERT_EQ(field().textLayer()->count(), 1) << first;
        EXPECT_EQ(field().textLayer()->at(0)->scale(), size) << first;
    }
}

TEST_F(Goals, ABossRoundsItsPercentAndShowsItsHealth) {
    for (const bool boss : {false, true}) {
        play(withSpareMove("r2 g"),
             boss ? R"({"gameType": "boss", "bossHitPoints": 3, "victory": {"1": 3}})" : R"({"victory": {"1": 3}})");
        hit({0, 0});
        step(2000);
        EXPECT_EQ(game().countPercent(), boss ? 67 : 66);
        EXPECT_NEAR(screen().progress(), boss ? 0.33 : 0.66, 1e-9);
    }
}

} // namespace
} // namespace game
