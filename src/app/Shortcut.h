#pragma once

#include <optional>

namespace game {

/// For those who work on the game: a start that goes from Mirel's map straight to a level or another screen. It
/// overwrites the progress, so it belongs on a storage that is thrown away; its save reaches only a server that is
/// thrown away as well.
struct Shortcut {
    // The steps, in the order of the start.
    /// Lets the start do without downloads, and without any server.
    static void prepareStorage();
    /// From a server that would keep the save: nobody can log in then.
    static void cutOffBackends();
    /// Once the catalogs are read: a player who has come as far as the level.
    void prepareSave() const;
    /// When the first map has been asked for.
    void go() const;

    std::optional<int> level;
    std::optional<int> screen; ///< goes there in place of the level
};

} // namespace game
