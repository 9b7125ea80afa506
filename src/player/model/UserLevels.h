#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"

#include <optional>
#include <string>

namespace game {

/// The player's best on one level.
struct LevelRecord {
    bool operator==(const LevelRecord&) const = default;

    int level_id = 0;
    int score = 0;
    int stars = 0;
    int win_count = 0;
    std::string pack_data; ///< JSON of the level's pack offers; mostly empty
};

/// One record for each level that the player has won, or that a save names.
class UserLevels {
public:
    UserLevels() = delete;

    /// On `dispatcher()`. Its data is a `std::vector<int>` of the levels concerned.
    static constexpr const char* CHANGE = "change";
    static Dispatcher& dispatcher();

    // Asking.
    static std::optional<LevelRecord> getLevelRecord(int levelId);
    static int getLevelStars(int levelId);
    static int getScoresSum();

    // Changing. Neither writes the save; the end of the level does.
    static void addLevelWin(int levelId, int score, int stars);
    static void savePackRecord(int levelId, const Value& object); ///< nothing here calls it

    // The form of saves and replies: a list of objects with the keys of LevelRecord, and any others.
    /// Replaces all records; null leaves none.
    static void setLevels(const Value& records);
    /// A copy, in the order of the levels.
    static Value levels();
    /// A win in another network's save.
    static void addLevelWinTo(Value records, int levelId, int score, int stars);
};

} // namespace game
