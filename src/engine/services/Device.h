#pragma once

#include <string>

namespace eng {

/// Facts about what the game runs on. The values here are those of simulated time; in real time the system is asked.
struct Device {
    /// The game searches it for "Android", and in lower case for "ios", "win" and "amazon".
    std::string manufacturer = "Android Linux";
    std::string os = "Linux";
    std::string runtimeVersion = "1.0";
    std::string brand = "Linux";
    std::string model = "Desktop";
    std::string language = "en"; ///< two letters
    double dpi = 400;            ///< a phone, not a tablet
    bool reachable = true;       ///< whether there is a network; no request is sent to find out
    std::string appVersion = "1.3.1";
    std::string appId;
};

/// What this program holds at the moment, in bytes.
double memoryInUse();

} // namespace eng
