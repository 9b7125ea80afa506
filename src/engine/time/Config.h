#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace eng {

enum class Backend {
    Window,    ///< for play
    Offscreen, ///< draws into memory, for picture tests
    Null,      ///< draws nothing, for tests of the rules
};

/// How a run is set up.
struct Config {
    Backend backend = Backend::Window;
    double stageW = 1080;
    double stageH = 1920;
    double frameRate = 60;
    double scale = 1;                    ///< offscreen: pixels for each stage unit
    std::optional<bool> simulated;       ///< unless given: all back ends but the window
    std::optional<std::uint64_t> seed;   ///< unless given: 1 in simulated time, otherwise from the system
    std::string name = "mirels-potions"; ///< of the application's folder in the user's data directory
    std::string title;                   ///< of the window; unless given, the name
    std::string icon;                    ///< of the window: a picture among the installed files
    std::string wallpaper;               ///< another, which repeats beside the stage
    std::string dataDir;                 ///< the files that were installed with the program
    std::string storageDir;              ///< unless given, the application's folder
    std::string servicesFile;
    std::vector<std::string> arguments; ///< without the program's name
};

/// That of the current run, with all that was left open filled in. Outside a run: the null back end's.
const Config& config();
/// Whether time moves only inside `step`.
bool simulated();

} // namespace eng
