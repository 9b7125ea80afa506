#pragma once

#include "kit/EngineTest.h"
#include "kit/TextBoard.h"
#include "match3/play/Task.h"
#include "match3/turn/FruitGame.h"
#include "standin/StandInDialogs.h"
#include "standin/StandInScreen.h"
#include "standin/StandIns.h"

#include <string>
#include <vector>

namespace kit {

/// The fixture of a test that plays a level, from a text drawing (see TextBoard.h) on the stand-in screen:
///
///     play("r g r\n"
///          "b r y");
///     swap({1, 1}, {1, 0});
///     EXPECT_EQ(collected(FRUIT_RED), 3);
///
/// New pieces enter at the top of each column, by the level's chances. A board without a move is reshuffled or lost, so
/// a drawing should hold a spare move; see also `withSpareMove`. An error in a task fails the test.
class LevelTest : public EngineTest {
protected:
    static constexpr int LEVEL = 9000;
    static constexpr double TURN_LIMIT_MS = 60'000;

    /// Without art; for the real packs pass `withPacks(…)` and call `loadBoardPacks()`.
    explicit LevelTest(eng::Config config = {.backend = eng::Backend::Null});
    ~LevelTest() override;

    // Starting; the level before is left.
    /// Runs until the game first waits, and forgets the tasks that got it there.
    void play(std::string_view drawing, std::string_view extraJson = "{}");
    /// Builds the board and runs nothing.
    void start(std::string_view drawing, std::string_view extraJson = "{}");
    void leave();
    /// Adds an island in the bottom right corner (columns 6 to 8, row 8, and column 8, row 7) that offers a move.
    static std::string withSpareMove(std::string_view drawing);

    // Playing. Each returns when the game waits again: for a move, an aim or a dialog, or when it is decided.
    void swap(game::Slot from, game::Slot to);
    void tap(game::Slot slot);
    /// Chooses a booster from a stock that has one, then taps and applies each target.
    void useBooster(int boosterId, const std::vector<game::Slot>& targets);
    /// Hits a cell between two moves, as a match or the given explosion or booster would; nothing falls.
    void hit(game::Slot slot, int initiatorType = game::NO_INITIATOR, int boosterId = game::NO_BOOSTER);
    /// Runs a task between two moves, above the cycle.
    void run(eng::Ref<game::Task> task);
    /// Fails the test when the game does not come to wait in time.
    void settle();
    /// Steps until a task of that name is the current one.
    void runUntil(std::string_view taskName);

    // Looking.
    game::FruitGame& game() const { return *_screen->fruitGame(); }
    game::FruitField& field() const { return *game().field(); }
    game::Fruit* at(game::Slot slot) const { return field().getFruitAt(slot); }
    /// As `boardText`. With fewer `rows`, each is given without the holes at its end.
    std::string board(int rows = game::FIELD_MAX_SIZE) const;
    int collected(int goalType) const;
    int left() const;
    std::string currentTask() const;
    /// "TaskSwap@10" for each task that was started since the last call, without the turn cycle's own at priority 0
    /// unless asked.
    std::vector<std::string> takeTasks(bool withCycle = false);
    /// How many of the game's warnings and errors so far hold that text.
    int complaints(std::string_view text) const;

    // The stand-ins.
    game::StandInScreen& screen() const { return *_screen; }
    static game::StandInPlayer& player();
    static game::StandInSaves& saves();
    static game::StandInDialogs& dialogs();
    static game::StandInTutorial& tutorial();
    static game::StandInShell& shell();
    static game::StandInStats& stats();

    bool expectTaskErrors = false;

private:
    bool waits() const;

    eng::Ref<game::StandInScreen> _screen;
    std::vector<std::string> _complaints;
    std::size_t _endingsSeen = 0;
};

} // namespace kit
