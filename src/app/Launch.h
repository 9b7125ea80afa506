#pragma once

#include "app/Shortcut.h"

#include <optional>
#include <string>

namespace game {

struct LaunchOptions {
    std::string assetHost; ///< where the configuration lies; "http://" unless it has a scheme
    std::string language;  ///< in place of the stored choice
    std::optional<Shortcut> shortcut;
    bool practice = false; ///< the services of app/practice answer in place of the script
};

/// Starts the game in the running engine: the splash now, then the loader and all that follows from it. Throws when the
/// installed files are missing.
void launch(LaunchOptions options);
/// The first step of that, for tools that need no more of it.
void loadFonts();

} // namespace game
