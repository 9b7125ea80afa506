#pragma once

#include "match3/play/Task.h"

#include <vector>

namespace game {

class Fruit;

/// Rearranges a board without a move until it offers one. The pieces gather in
/// the middle and fly out to their new cells. When no arrangement is found, the level is lost.
class TaskShuffle : public Task {
public:
    // The rearrangement alone; it changes the board's slots and moves no picture.
    static std::vector<Fruit*> getFruitsForShuffle();
    /// After a failure the slots stay as the last attempt left them.
    static bool tryShuffle(const std::vector<Fruit*>& pieces);
    /// Makes a match of three listed pieces and breaks it again, which leaves a move.
    static bool tryCreateAndBreakCombo(const std::vector<Fruit*>& pieces);
    /// Swaps one piece out of each ready match; only among `allowed`, when given.
    static bool tryBreakCombinations(int budget, const std::vector<Fruit*>* allowed = nullptr);

    void start() override;

private:
    void fly(const std::vector<Fruit*>& pieces);
    void endLevel();
    void onNoCombinationsQuit();
};

} // namespace game
