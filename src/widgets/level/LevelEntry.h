#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// From a start dialog that has slid out into its level.
struct LevelEntry {
    /// The keys that go with the start command of most levels.
    static Value amuletsFor(int level);
    /// Pays the life, and then switches to the game screen, if the player has reached the level. While a login is under
    /// way, it waits for that, and gives up when that brings another save. A failure is logged on the dialog's channel
    /// and takes the spinner away; the player stays on the map.
    static void enter(int level, const Value& amulets, std::string logChannel);
};

} // namespace game
