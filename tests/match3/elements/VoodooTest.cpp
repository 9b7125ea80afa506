/*
 * Checks the life of voodoo dolls: how they are collected, when new ones appear, and how they move
 * to cells marked for them. dollLevel() sets how many should be there, how many may be made and
 * how often they move. endTurn() plays the end of a move without a swap, and the generator's count
 * is compared with the dolls on the board, since both have to agree after any interruption.
 */
#include "kit/LevelTest.h"

#include "core/util/Printable.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

using namespace game;

namespace {

struct Dolls : kit::LevelTest {
    static std::string dollLevel(int min, int max, int interval = 0) {
        return concat(R"({"victory": {"200": 9, "1": 99}, "voodoo": {"min": )", min, R"(, "max": )", max,
                      R"(, "interval": )", interval, "}}");
    }

    /// Lets the cycle go round as after a move, without one that would stir the board.
    void beginTurnEnd() {
        PlayedLevel::instance()->wasSwap = true;
        game().skipStep();
    }
    void endTurn() {
        beginTurnEnd();
        settle();
    }

    int dolls() const { return static_cast<int>(field().getFruitsByType(VOODOO).size()); }
    bool isDoll(Slot slot) const { return at(slot) && at(slot)->fruitType() == VOODOO; }
    Generator::Count count() const { return field().generator().count(Counted::Voodoo); }
};

TEST_F(Dolls, CountOnceInTheCornerOfAMatchAndGoWhenTheyHaveHidden) {
    // After the swap red fills {1, 0} to {3, 0} and {1, 0} to {1, 2}. The doll at {2, 1} touches
    // both arms, yet may count once. A maximum of 0 keeps new dolls away, and the drawn one still
    // counts as made.
    play(withSpareMove("r g r    r\n"
                       "b r doll w\n"
                       "b r y    g"),
         dollLevel(0, 0));
    const Ref<Fruit> doll = at({2, 1});
    swap({0, 0}, {1, 0});
    EXPECT_EQ(collected(VOODOO), 1);
    EXPECT_TRUE(doll->disposed());
    EXPECT_EQ(count().made, 1);
    EXPECT_EQ(count().onBoard, 0);
}

TEST_F(Dolls, FleeFromPlainRemovalsBesideThemAndFromHitsOnThem) {
    const struct {
        const char* what;
        Slot target;
        int initiator, booster;
        bool stays;
    } CASES[] = {
        {"beside", {1, 0}, NO_INITIATOR, NO_BOOSTER, false},
        {"diagonal", {1, 1}, NO_INITIATOR, NO_BOOSTER, true},
        {"explosion beside", {1, 0}, RANK_T + 1, NO_BOOSTER, true},
        {"booster beside", {1, 0}, NO_INITIATOR, BOOSTER_FIREBALL, true},
        {"booster on it", {0, 0}, NO_INITIATOR, BOOSTER_FIREBALL, false},
    };
    // The doll sits at {0, 0}. A plain removal frightens it from the side but not diagonally;
    // explosions and boosters have to strike its own cell.
    for (const auto& each : CASES) {
        play(withSpareMove("doll r\nb g"));
        hit(each.target, each.initiator, each.booster);
        EXPECT_EQ(isDoll({0, 0}), each.stays) << each.what;
    }
}

TEST_F(Dolls, AreSafeInAClosedArea) {
    // The swap clears the row right below the doll, and {2, 0} is marked as a place to go, so the
    // doors alone keep it where it is.
    play(withSpareMove("doll+<>^_r . .+dolls\n"
                       "r g r\n"
                       "b r y"),
         dollLevel(0, 0));
    swap({1, 2}, {1, 1});
    EXPECT_TRUE(isDoll({0, 0})) << "neither hit nor moved";
}

TEST_F(Dolls, HurtABossOnlyAsItsWeaponAndScoreOnADominoLevel) {
    for (const auto& [weapon, bonus] : {std::pair{"200", 2}, std::pair{"1", 0}}) {
        play(withSpareMove("doll"),
             concat(R"({"gameType": "boss", "bossHitPoints": 90, "victory": {")", weapon, R"(": 1}})"));
        hit({0, 0});
        EXPECT_EQ(game().bonusSuperScore(), bonus);
    }
    play(withSpareMove("doll"), R"({"gameType": "domino", "victoryScore": 9000})");
    hit({0, 0});
    EXPECT_EQ(screen().score(), 100);
}

TEST_F(Dolls, NewOnesReplaceOnlyFreePiecesWhichCountForNothing) {
    // A minimum of nine is more than the seven marked cells can hold, so each cell that may take a
    // doll gets one. Special, chained and amulet pieces stay.
    play(withSpareMove("r+dolls g-+@doll bStamp+dolls yS+dolls w+chain1+dolls amulet1+dolls stone1+dolls"),
         dollLevel(9, 9));
    endTurn();
    EXPECT_EQ(kit::tidy(board(1)),
              "doll+dolls doll+@doll doll+dolls yS+dolls w+chain1+dolls amulet1+dolls jewel+dolls\n");
    EXPECT_EQ(collected(FRUIT_RED), 0);
}

TEST_F(Dolls, ComeAfterEveryMoveWhileNoneIsThereUntilTheLevelHasHadEnough) {
    // The minimum of 1 brings a doll on the next move without waiting for the interval of 5. After
    // two the maximum is reached, so the third round stays empty.
    play(withSpareMove("r+dolls"), dollLevel(1, 2, 5));
    for (const int expected : {1, 1, 0}) {
        endTurn();
        ASSERT_EQ(dolls(), expected);
        useBooster(BOOSTER_FIREBALL, {{0, 0}});
        EXPECT_EQ(dolls(), 0) << "a booster is no move";
    }
    EXPECT_EQ(collected(VOODOO), 2);
}

TEST_F(Dolls, MoveEveryIntervalAndLeaveTheirCellToTheFall) {
    play(withSpareMove("doll # r+dolls # g+dolls"), dollLevel(1, 1, 3));
    // The same object moves on, so this pointer can follow it to its new cell.
    const Fruit* doll = at({0, 0});
    endTurn();
    endTurn();
    EXPECT_EQ(doll->slot(), Slot(0, 0));
    // The third turn completes the interval. The doll now stands on a marked cell, the fall has
    // filled the old one, and a move does not count as a doll made.
    endTurn();
    EXPECT_TRUE(doll->cell()->isVoodooSpawn());
    EXPECT_EQ(doll->position(), doll->slot().corner());
    EXPECT_EQ(dolls(), 1);
    EXPECT_NE(at({0, 0}), nullptr);
    EXPECT_EQ(count().made, 1);
    EXPECT_EQ(count().onBoard, 1);
}

TEST_F(Dolls, AMoveSurvivesWhatHappensWhileTheyHide) {
    const std::pair<const char*, std::function<void()>> CASES[] = {
        {"disposed",
         [this] {
             field().delFruit(at({0, 0}));
         }},
        {"hit",
         [this] {
             at({0, 0})->damage({});
         }},
        {"restarted", [this] { game().restartLevel(); }},
        {"paused",
         [this] {
             game().stop();
             step(1000);
             game().resume();
         }},
    };
    for (const auto& [what, interrupt] : CASES) {
        SCOPED_TRACE(what);
        play(withSpareMove("doll # r+dolls # g+dolls"), dollLevel(2, 2));
        beginTurnEnd();
        // The drop is now under way while {0, 0} still holds the doll, which the first two
        // interruptions rely on.
        runUntil("TaskDropVoodoo");
        interrupt();
        settle();
        step(1000);
        // Back at waiting, the cascade is not stuck on a doll that no longer exists or never
        // finished hiding.
        EXPECT_EQ(currentTask(), "TaskWait");
        EXPECT_EQ(count().onBoard, dolls());
        for (const Fruit* doll : field().getFruitsByType(VOODOO))
            EXPECT_FALSE(doll->disposed());
    }
}

} // namespace
