// Chains, fog and maple leaves in a running level.
#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/TaskDelayAddEffects.h"
#include "match3/elements/fog/TaskGenerateFog.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"

#include <gmock/gmock.h>

using namespace game;
using testing::Contains;
using testing::Not;

namespace {

constexpr int LINE = RANK_4H + COLOR_RED;

class Covers : public kit::LevelTest {
protected:
    int fogs() const { return static_cast<int>(field().getFogEffects().size()); }
};

} // namespace

TEST_F(Covers, CountOnlyForTheirOwnGoalAndHurtTheBoss) {
    const struct {
        const char* word;
        int goal;
        int units; ///< after four hits
    } cases[] = {{"g+chain3", GRID, 1}, {"g+fog", FOG, 1}, {"g+maple3", MAPLE, 3}};
    for (const auto& c : cases) {
        for (const char* kind : {"move", "boss"}) {
            SCOPED_TRACE(concat(c.word, " ", kind));
            play(withSpareMove(c.word),
                 concat(R"({"bossHitPoints": 99, "gameType": ")", kind, R"(", "victory": {")", c.goal, R"(": 99}})"));
            for (int hits = 0; hits < 4; ++hits)
                hit({0, 0}, LINE);
            EXPECT_EQ(board(1), ".\n");
            EXPECT_EQ(game().victoryCondition()->count(), c.units);
            EXPECT_EQ(game().damageToBossByStep, game().isBossGame() ? c.units : 0);
        }
    }
}

TEST_F(Covers, EveryPieceOfAMatchHitsItsNeighbours) {
    play(withSpareMove(R"(r g+maple3 b+chain3 #
                          r g+chain3 b+chain2 #
                          y r        r        w+fog
                          r #        #        #)"),
         R"({"elementsChances": {"6": 1, "5": 1, "2": 1}})");
    swap({0, 3}, {0, 2});
    EXPECT_EQ(field().getCellAt({1, 1})->chainLife(), 2) << "two pieces touch it, but only a whole chain feels them";
    EXPECT_EQ(field().getCellAt({2, 1})->chainLife(), 2);
    EXPECT_EQ(field().getCellAt({2, 0})->chainLife(), 3);
    EXPECT_EQ(fogs(), 0);
}

TEST_F(Covers, FogSpreadsAfterAMoveThatClearedNone) {
    const char* drawing = R"(g+fog b # r+fog #
                             y     # # r     r
                             #     # # y     w
                             #     # # #     #)";
    play(withSpareMove(drawing));
    swap({0, 1}, {0, 0});
    useBooster(BOOSTER_FIREBALL, {{4, 2}});
    EXPECT_EQ(fogs(), 2) << "neither a refused swap nor a booster is a move";

    swap({8, 7}, {8, 8});
    EXPECT_EQ(fogs(), 3);
    for (const CellFogEffect* fog : field().getFogEffects())
        EXPECT_EQ(fog->alpha(), 1);

    play(withSpareMove("g+fog b # # # # # # #\n#\n#\n#\n#\n#\n#\n# # # # # # g+fog y"));
    swap({8, 7}, {8, 8});
    EXPECT_EQ(fogs(), 1);
    EXPECT_THAT(takeTasks(), Not(Contains("TaskGenerateFog@10")));
}

TEST_F(Covers, FogFindsTheOnlyCellThatTakesIt) {
    const char* drawing = R"(g-       r+fog b+chain1 # y+fog w+<>^_r
                             g+maple1 air   #        # #     #
                             #        #     #        # b+fog %)";
    for (const char* last : {"rT", "r"}) {
        std::string text = drawing;
        play(withSpareMove(text.replace(text.find('%'), 1, last)));
        run(make<TaskGenerateFog>());
        const bool taken = last == std::string("r");
        EXPECT_EQ(fogs(), 3 + taken);
        EXPECT_EQ(field().getCellAt({5, 2})->isDarkness(), taken);
    }
}

TEST_F(Covers, FogThatTakesTheLastMoveBringsAShuffle) {
    play(R"(r r g r y+fog
            b y w # #
            y b w # #)");
    run(make<TaskGenerateFog>());
    EXPECT_TRUE(field().getCellAt({3, 0})->isDarkness());
    EXPECT_THAT(takeTasks(), Contains("TaskShuffle@11"));
}

TEST_F(Covers, DelayedEffectsArriveOnceAndNeverInTheNextLevel) {
    play(withSpareMove("r g b y"));
    int x = 0;
    for (const int code : {FRUIT_EFFECT_CHAIN_2, FOG, MAPLE3, BEE, FOG})
        run(make<TaskDelayAddEffects>(90, code, Slot(x++, 0)));
    EXPECT_EQ(board(1), "r+chain2 g+fog b+maple1 y\n");
    EXPECT_EQ(complaints("cant add fog to cell"), 1);

    const auto pending = make<TaskDelayAddEffects>(90, FOG, Slot(3, 0));
    game().taskManager()->addTask(pending);
    game().skipStep();
    stepFrames(2);
    game().restartLevel();
    step(500);
    EXPECT_EQ(board(1), "r g b y\n");
}
