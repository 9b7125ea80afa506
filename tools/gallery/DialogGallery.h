#pragma once

#include <set>
#include <string>

namespace game {

/// Writes a picture of every sample, and contact sheets of them, and prints what is wrong with them.
struct DialogGallery {
    std::string dataFolder;
    std::string folder; ///< takes a folder for each language
    std::string language = "en";
    std::set<std::string> names; ///< the beginnings of samples' names; none means all

    /// False when there was a fault.
    bool draw() const;
};

} // namespace game
