#pragma once

#include "app/Launch.h"

#include <string>
#include <vector>

namespace game {

/// The program's command line.
struct Arguments {
    static std::string usage();
    /// Throws, with a message that names it, for an argument that is wrong.
    static Arguments parse(const std::vector<std::string>& words);

    bool help = false;
    bool version = false;
    std::string storage;
    std::string services;
    LaunchOptions options;
    std::vector<std::string> forGame; ///< the launch parameters, and the link that the game was opened with
};

} // namespace game
