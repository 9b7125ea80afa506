#pragma once

#include "core/Prelude.h"
#include "ui/dialogs/DialogRequest.h"

namespace game {

/// What the dialogs around a level say of it.
struct LevelFacts {
    /// The number that the player knows it by: counted from 1 in its world or its mine.
    static int shownNumber(int level);
    /// A raw score as it is shown.
    static int points(int level, int score);
    /// The player has come as far on that map, so a win would count. In a mine every one does.
    static bool isReached(int level);
    /// The dialog that starts it: that of a boss, of a mine, or the usual one.
    static DialogRequest startDialog(int level);
    /// The first map tutorial is about to run, so the level's dialogs leave friends and sharing out. Not on Mirel's
    /// map, which never leads to it.
    static bool isMapTutorialDue();
};

} // namespace game
