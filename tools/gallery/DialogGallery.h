#pragma once

#include "Choice.h"

#include <string>

namespace game {

/// Writes a picture of every sample, and contact sheets of them, and prints what is wrong with them.
struct DialogGallery {
    std::string dataFolder;
    std::string folder; ///< takes a folder for each language
    std::string language = "en";
    Choice samples;

    /// False when there was a fault.
    bool draw() const;
};

} // namespace game
