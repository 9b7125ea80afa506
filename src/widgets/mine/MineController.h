#pragma once

#include "server/Answer.h"

#include <string>
#include <vector>

namespace game {

class LevelParams;

/// What a roll of a mine's wheel gave. The player has it already.
struct MineRoll {
    Value wonResources; ///< counts by resource id
    int winSector = 0;  ///< the one that stops under the pointer, from 1
};

/// A mine's five levels and its wheel, and which mine the player is in.
class MineController {
public:
    using OnRoll = Answer<const MineRoll&>;

    static constexpr int MINE_LEVELS_COUNT = 5;
    static constexpr const char* NOT_ROLLED = "Not Rolled";

    MineController() = delete;

    // The mine that was entered last; leaving it clears nothing.
    static int mineId();
    static void setMineId(int mineId);
    /// The layout and the pack of its screen.
    static const std::string& locationName();
    static void setLocationName(std::string name);

    // Its levels.
    static std::vector<Ref<LevelParams>> prepareMineLevels(int mineId);
    static int getMineStarsById(int mineId);
    static int completeLevels(int mineId);
    /// The player has just passed the level that unlocks the mine which `CraftResources::mineUnlock(n - 1)` names.
    static bool isMineAvailable(int n); ///< nothing here calls it

    // Its wheel. The wait for the next free roll is brought up to date also when the owner has gone.
    static bool isWheelAvailable(int mineId) { return completeLevels(mineId) >= MINE_LEVELS_COUNT; }
    /// Only when it is available.
    static void showWheel(int mineId);
    /// Free, or for coins while the mine cools down.
    static void rollWheel(int id, OnRoll onDone, OnError onError, Object* owner = nullptr);
    /// The roll that a friend's help grants, in place of the one that gave `wonResources`.
    static void retryRollWheel(int id, const Value& wonResources, OnRoll onDone, OnError onError,
                               Object* owner = nullptr);
};

} // namespace game
