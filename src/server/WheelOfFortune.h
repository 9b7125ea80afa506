#pragma once

#include "core/Prelude.h"
#include "engine/base/Ref.h"
#include "engine/formats/Value.h"

#include <string>
#include <vector>

namespace game {

class MineData;

/// The rules of the two wheels, which turn on the device: the wheel of fortune, and the wheel of a mine, which is free
/// once in every cooldown and costs coins during it. Counters and cooldowns live in the current network's save.
struct WheelOfFortune {
    static constexpr int DEFAULT_MINE_ROLL_PRICE = 5;

    struct MineWin {
        int wheel_pos = 0; ///< the first of the won sectors, 0 to 7
        Value resources;   ///< counts by resource id
    };

    // Rolling. Each throws when its configuration is missing or does not add up.
    /// {prize, prize_count, free_tries}, or null when the tables give no prize.
    static Value rollWheel();
    /// `MineController` knows its fields.
    static Value rollMineWheel(const std::string& mineId, int stars);
    static MineWin calculateMineWin(const Value& chances, const std::string& positions,
                                    const std::vector<std::string>& itemIds);

    // The cooldowns of the mines, in seconds of the server's clock.
    static double getSecondsBeforeRollMine(const std::string& mineId);
    /// From the save to the mines, and back.
    static void updateMinesTimeLeftToRestore(const std::vector<Ref<MineData>>& mines); ///< nothing here calls it
    static void updateMinesLastRolled(const std::vector<Ref<MineData>>& mines);
    /// A time of 0 means now.
    static void updateMineLastRolled(const std::string& mineId, double time = 0);
};

} // namespace game
