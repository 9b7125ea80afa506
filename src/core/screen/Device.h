#pragma once

#include <string>

namespace game {

/// What the game asks about the device it runs on.
struct Device {
    static constexpr int HD_WIDTH = 2048; // the reference screen of the high-resolution art
    static constexpr int HD_HEIGHT = 1536;

    // "AND", "IOS" or "WEB".
    static std::string platform();
    static bool isAndroid();
    static bool isIOS();

    /// "SD" or "HD", by the screen's short side. The first answer holds for the whole run.
    static std::string type();
    /// The short side is longer than three inches.
    static bool isTablet();
};

} // namespace game
