// The supers that wait for the player's aim: blue and green.
#include "SuperTest.h"
#include "engine/input/Input.h"
#include "match3/board/covers/TaskDelayAddEffects.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/specials/supers/FruitSuper.h"
#include "match3/specials/supers/blue/FieldStateSuperBlueWait.h"

namespace game {
namespace {

using AimedSuper = SuperTest;
using BlueSuper = SuperTest;
using GreenSuper = SuperTest;

constexpr char BLUE_AIM[] = "TaskSuperFruitBlue", GREEN_AIM[] = "TaskSuperFruitGreenWaitClick";

/// The mouse, without a press.
void hover(Slot slot) {
    const Point place = FruitField::current()->toGlobal(slot.center());
    input().hover(place.x, place.y);
    // One frame passes so that the move of the mouse is handled before the caller looks at the
    // board.
    stepFrames(1);
}

TEST_F(AimedSuper, IsParkedOnceAndHitsItsNeighboursMeanwhile) {
    playAmong("rwy", {{MIDDLE, "gS"}, {{5, 4}, "+chain3"}});
    Fruit* super = at(MIDDLE);
    // Two removals ask for the same super, this task and the hit. The chain beside it drops just
    // from 3 to 2, and no late task is left once the aim has begun, so the second request adds
    // nothing.
    game().taskManager()->addTask(make<TaskRemoveOne>(super), 5);
    startHit(MIDDLE);
    ASSERT_TRUE(stepUntil([&] { return game().lateTasks()->isIn(super); }, 1000));
    EXPECT_FALSE(super->canMatch());
    settle();
    EXPECT_EQ(field().getCellAt({5, 4})->chainLife(), 2);
    EXPECT_EQ(currentTask(), GREEN_AIM);
    EXPECT_FALSE(super->hasActivation());
    EXPECT_FALSE(game().lateTasks()->haveTasks());
}

TEST_F(AimedSuper, OneThatAnotherHitsAimsAfterIt) {
    playAmong("rwy", {{{0, 8}, "gS"}, {{3, 8}, "bS"}});
    hit({0, 8});
    // The tap picks the ray along the bottom row, which meets the blue super at (3, 8). That one
    // is not removed by the ray but begins its own aim.
    tap({8, 8});
    EXPECT_EQ(currentTask(), BLUE_AIM);
    EXPECT_FALSE(isGone({3, 8}));
}

TEST_F(AimedSuper, OneWhoseTurnComesInAClosedAreaStays) {
    playAmong("rwy", {{MIDDLE, "bS+<>^_r"}});
    // The super is damaged directly, and the hit at (0, 0) is elsewhere on the board. No aim is
    // open at the end, and canMatch() is true again, while for a parked super it is false.
    at(MIDDLE)->damage({});
    hit({0, 0});
    EXPECT_EQ(currentTask(), "TaskWait");
    EXPECT_TRUE(at(MIDDLE)->canMatch());
}

TEST_F(AimedSuper, WithNothingToAimAtItIsJustRemoved) {
    for (const std::string super : {"bS", "gS"}) {
        // The only other piece is in a closed area, which cannot be aimed at, so neither super has
        // a target and the test makes no tap.
        start("#\n" + super + " r+<>^_r"); // pieces come in through an unseen cell above it
        Fruit* piece = at({0, 1});
        game().taskManager()->addUrgentTask(make<TaskRemoveOne>(piece), 10);
        EXPECT_TRUE(stepUntil([&] { return !piece->slot(); }, 2000)) << super << game().taskManager()->toString();
    }
}

TEST_F(AimedSuper, OneThatIsCoveredWhileItWaitsStillGoes) {
    for (const int cover : {FRUIT_EFFECT_CHAIN_2, MAPLE}) {
        playAmong("rwy", {{MIDDLE, "bS"}});
        const Fruit* piece = at(MIDDLE);
        hit(MIDDLE);
        TaskDelayAddEffects::addEffect(field(), cover, MIDDLE); // as a witch's gun may, in the same cascade
        // The cover must be there before the picks are made, or the last check would prove nothing
        // about covered supers.
        ASSERT_TRUE(field().getCellAt(MIDDLE)->isCovered());
        for (const Slot target : {Slot(4, 0), Slot(0, 8), Slot(8, 8)})
            tap(target);
        step(200);
        settle();
        EXPECT_FALSE(piece->slot()) << board();
    }
}

TEST_F(AimedSuper, InTheWinnerBonusChanceAims) {
    playAmong("rwy", {{MIDDLE, "bS"}, {{0, 8}, "gS"}}, R"({"victory": {"1": 1}, "moveLimit": 1})");
    hit({0, 0});
    ASSERT_EQ(saves().endings.size(), 1u);
    // No tap follows the hit, so these tasks were aimed without the player. One blue super gives
    // three strikes; the bounds are lower ones because chance decides what else goes off.
    const std::vector<int> counts = countTasks({"TaskRemoveSuperBlue", GREEN_AIM});
    EXPECT_GE(counts[0], 3);
    EXPECT_GE(counts[1], 1);
}

TEST_F(BlueSuper, StrikesThreeDifferentCellsInTheirOrderAndThenGoes) {
    playAmong("rwy", {{MIDDLE, "bS"}});
    int applied = 0;
    field().dispatcher()->on(GameScreenEvent::APPLY_SUPER, &field(), [&] { ++applied; });
    hit(MIDDLE);
    EXPECT_TRUE(screen().cursor().getCursor());
    // Empties the record of started tasks, so that the counts below begin with the aim.
    takeTasks();
    // Of six taps three count: the second (7, 7) is a repeat, MIDDLE is the super itself, and (8,
    // 0) comes when the three picks are full. The event count of 6 matches the taps, not the
    // strikes.
    for (const Slot slot : Slots{{7, 7}, {7, 7}, MIDDLE, {0, 0}, {2, 5}, {8, 0}})
        tap(slot);
    runUntil("TaskFall");
    stepFrames(1);
    EXPECT_EQ(gone, (Slots{{7, 7}, {0, 0}, {2, 5}, MIDDLE}));
    EXPECT_EQ(applied, 6);
    EXPECT_EQ(countTasks({"TaskRemoveSuperBlue", "TaskDelay"}), (std::vector{3, 1}));
    EXPECT_FALSE(screen().cursor().getCursor());
}

TEST_F(BlueSuper, PassesOverAPickThatTheBlastOfAnotherHasTaken) {
    playAmong("rwy", {{MIDDLE, "bS"}, {{0, 0}, "r-"}});
    hit(MIDDLE);
    // The piece at (0, 0) sweeps the top row and takes (5, 0) with it, so the second pick finds
    // nothing and gives the one complaint. The third pick is still struck and the super still
    // goes.
    for (const Slot slot : Slots{{0, 0}, {5, 0}, {2, 6}})
        tap(slot);
    runUntil("TaskWait");
    EXPECT_EQ(complaints("element already removed"), 1);
    EXPECT_TRUE(isGone({2, 6}) && isGone(MIDDLE));
}

TEST_F(BlueSuper, CannotBeAimedAtEverything) {
    // A chain does not stop the aim but a closed area does, and an empty cell counts only when
    // something such as fog lies on it.
    const std::pair<const char*, bool> cases[] = {
        {"v", true},        {"v+chain2", true}, {"butterfly1", true}, {"cloud1", true},
        {"air+fog", true},  {"air", false},     {"basket", false},    {"amulet1", false},
        {"amulet2", false}, {"#", false},       {"v+<>^_r", false},
    };
    for (const auto& [word, expected] : cases) {
        playAmong("rwy", {{MIDDLE, word}});
        EXPECT_EQ(FieldStateSuperBlueWait::canInteract(MIDDLE), expected) << word;
    }
}

TEST_F(BlueSuper, ThePieceUnderTheMouseGlowsWhenItCanBeStruck) {
    playAmong("rwy", {{MIDDLE, "bS"}, {{6, 4}, "basket"}});
    hit(MIDDLE);
    // The mouse goes from a piece that glows to a basket that may not, then to another piece.
    // Every fruit is looked at each time, so a glow left behind on (0, 0) would show.
    const std::pair<Slot, bool> cases[] = {{{0, 0}, true}, {{6, 4}, false}, {{8, 8}, true}};
    for (const auto& [slot, glows] : cases) {
        hover(slot);
        for (const Fruit* fruit : field().getAllFruits())
            EXPECT_EQ(fruit->filter() != nullptr, glows && fruit->slot() == slot) << slot.toString();
    }
}

TEST_F(BlueSuper, GoesOnWithFewerCellsWhenThereAreNoMore) {
    start("bS r");
    const Fruit* super = at({0, 0});
    game().taskManager()->addUrgentTask(make<TaskRemoveOne>(at({0, 0})), 10);
    runUntil(BLUE_AIM);
    stepFrames(2);
    // The super cannot pick itself, so this one tap uses up all there is to aim at, and the super
    // goes without waiting for two more picks.
    Finger::tap({1, 0});
    EXPECT_TRUE(stepUntil([&] { return !super->slot(); }, 3000));
    EXPECT_EQ(collected(FRUIT_RED), 1);
}

TEST_F(BlueSuper, TakesNoPickFromAThumbThatRestedOnTheBoard) {
    playAmong("rwy", {{MIDDLE, "bS"}});
    hit(MIDDLE);
    const auto press = [this](int finger, Slot slot) {
        const Point place = field().toGlobal(slot.center());
        input().down(finger, place.x, place.y);
        stepFrames(1);
    };
    // The thumb is down first and lifted first, and it gives no pick. Had (8, 8) been taken, the
    // three picks would be full before the tap on (8, 0), which must be struck.
    press(Input::FINGER + 1, {8, 8});
    press(Input::FINGER, {0, 0});
    // The unary plus makes a plain int value, so both entries of the list have the same type.
    for (const int finger : {Input::FINGER + 1, +Input::FINGER}) {
        input().up(finger);
        stepFrames(1);
    }
    tap({2, 5});
    tap({8, 0});
    runUntil("TaskWait");
    EXPECT_EQ(gone, (Slots{{0, 0}, {2, 5}, {8, 0}, MIDDLE}));
}

TEST_F(BlueSuper, KeepsItsPicksOverAPause) {
    playAmong("rwy", {{MIDDLE, "bS"}});
    hit(MIDDLE);
    for (const Slot slot : Slots{{0, 0}, {2, 0}, {4, 0}}) {
        tap(slot);
        // The stop comes straight after the pick, so even in the third round, with all picks made,
        // nothing may be struck before resume(). The tap at (8, 8) falls into the pause and is not
        // counted.
        game().stop();
        Finger::tap({8, 8});
        step(1000);
        EXPECT_TRUE(gone.empty());
        game().resume();
    }
    runUntil("TaskWait");
    EXPECT_EQ(gone, (Slots{{0, 0}, {2, 0}, {4, 0}, MIDDLE}));
}

TEST_F(AimedSuper, TheEndOfTheTimeCutsTheAimShortUntilThePlayerGoesOn) {
    for (const char* super : {"bS", "gS"}) {
        playAmong("rwy", {{MIDDLE, super}}, R"({"gameType": "time", "timeLimit": 3})");
        hit(MIDDLE);
        step(4000);
        ASSERT_EQ(dialogs().open(), StandInDialogs::Open::ContinueOffer);
        EXPECT_FALSE(screen().cursor().getCursor());
        dialogs().accept();
        settle();
        // The same taps serve both supers. For blue they are three picks; for green the first two
        // lie off its rays and (0, 0) ends the diagonal one.
        for (const Slot slot : Slots{{0, 1}, {1, 0}, {0, 0}})
            tap(slot);
        runUntil("TaskWait");
        EXPECT_TRUE(isGone(MIDDLE) && isGone({0, 0})) << super;
    }
}

TEST_F(GreenSuper, OnlyTheRayUnderTheMouseShines) {
    playAmong("rwy", {{MIDDLE, "gS"}, {{0, 4}, "+<>^_r"}});
    hit(MIDDLE);
    const auto rays = [this] {
        std::vector<double> alphas;
        for (int i = 0; i < field().animationLayer()->count(); ++i)
            if (const DisplayObject* layer = field().animationLayer()->at(i); layer->blend() == Blend::Add)
                alphas.push_back(layer->alpha());
        return alphas;
    };
    // A ray's layer is made when the mouse first comes to it and is kept afterwards. (6, 4) gives
    // {0.7}, then (4, 0) fades that to 0 and adds a second. Off the rays, at (5, 6), the last one
    // goes on shining, and (8, 4) lights the first again.
    const std::pair<Slot, std::vector<double>> cases[] = {{{5, 6}, {}},       {{0, 4}, {}},       {{6, 4}, {0.7}},
                                                          {{4, 0}, {0, 0.7}}, {{5, 6}, {0, 0.7}}, {{8, 4}, {0.7, 0}}};
    for (const auto& [slot, alphas] : cases) {
        hover(slot);
        // Gives the fade time to end, as the alphas are compared exactly.
        step(600);
        EXPECT_EQ(rays(), alphas) << slot.toString();
    }
}

TEST_F(GreenSuper, StrikesTheRayOfTheTappedCell) {
    const struct {
        const char* what;
        Words words;
        Slots taps;
        Slots gone;
    } cases[] = {
        {"to the edge", {}, {{5, 4}}, {{5, 4}, {6, 4}, {7, 4}, {8, 4}}},
        {"not off a ray, nor on itself", {}, {{6, 5}, MIDDLE, {2, 2}}, {{3, 3}, {2, 2}, {1, 1}, {0, 0}}},
        {"over a hole", {{{4, 2}, "#"}}, {{4, 0}}, {{4, 3}, {4, 1}, {4, 0}}},
        {"up to a door", {{{6, 4}, "+<r"}}, {{7, 4}, {5, 4}}, {{5, 4}}},
        {"up to a jewel", {{{6, 4}, "stone2+chain3"}}, {{8, 4}}, {{5, 4}}},
    };
    // Taken by value, since the words and the expected slots are added to below.
    for (auto [what, words, taps, expected] : cases) {
        words[MIDDLE] = "gS";
        playAmong("rwy", words);
        hit(MIDDLE);
        const auto began = nowMs();
        for (const Slot slot : taps) {
            // A tap that was refused must leave the aim open for the next one. Beyond the door at
            // (6, 4) a tap on (7, 4) is refused, while beyond the jewel (8, 4) still picks the
            // ray, though only (5, 4) goes.
            EXPECT_EQ(currentTask(), GREEN_AIM) << what;
            Finger::tap(slot);
            stepFrames(2);
        }
        runUntil("TaskFall");
        EXPECT_LT(nowMs() - began, 1000) << "the guard is ended early";
        stepFrames(1);
        // The green super goes before the cells of its ray, unlike the blue one, which goes last.
        expected.insert(expected.begin(), MIDDLE);
        EXPECT_EQ(gone, expected) << what;
    }
}

} // namespace
} // namespace game
