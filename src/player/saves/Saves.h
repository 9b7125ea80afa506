#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// The player's progress: one save for each person on each login network, as open data. Whoever changes it loads a
/// copy, changes that, and hands back the top-level fields concerned:
///
///     const Value user = Saves::load("", false)["user"];
///     Saves::save(Value::object({{"user", user.set("hero", 2)}}));
///
/// An empty network code stands for the current network, and an account (see Accounts) may stand for a network.
class Saves {
public:
    Saves() = delete;

    static constexpr const char* PREFIX_SAVE_NAME = "as/"; ///< + the network's code: its store
    // What was paid for, in the save.
    static constexpr const char* PURCHASES = "purchases";       ///< in its `user`; by their orders
    static constexpr const char* WHEEL_BOUGHT = "wheel_bought"; ///< how many rolls of the wheel wait
    static constexpr const char* WHEEL_PRIZE = "wheel_prize";   ///< drawn, and not yet granted
    /// A save made while the device's clock stands more seconds than this before the first one is marked `cheater`.
    static constexpr int MAX_TIME_BACK = 300;

    // Reading.
    /// A copy of the caller's own, with lives and timed boosters brought up to now; the player's model hears of the
    /// lives. A network without a save takes over that of a lower one, or gets a new one.
    static Value load(const std::string& network = "", bool writeBack = true);
    /// The object at a dotted path, or null. With `create`, what is missing on the way is made and saved, and the
    /// result is part of the save itself.
    static Value getSaveObject(std::string_view path, const std::string& network = "", bool create = true);
    /// The configured maximum and what the buildings in this save add.
    static int getUserMaxLivesFromSave(const Value& save);

    // Writing. It reaches the disk on the next turn; in the background, at once.
    /// The fields become part of the save as they are, not as copies; an undefined one is removed.
    static void save(const Value& changes, const std::string& network = "");
    /// False while the disk refuses one of them.
    static bool writeAllSaves();
    /// What is granted and the note that it was: while one lives, changes wait for each other also in the background.
    struct Together {
        Together();
        ~Together();
        Together(const Together&) = delete;
    };

    // Starting over.
    /// Stores nothing.
    static Value createNewSave();
    static void clearSave(const std::string& network = ""); ///< nothing here calls it
};

} // namespace game
