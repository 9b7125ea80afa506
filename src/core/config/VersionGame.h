#pragma once

#include <string>
#include <string_view>

namespace game {

/// The build and the version of the application, in the forms that servers and logs want.
struct VersionGame {
    static constexpr const char* build = "4";
    static constexpr bool SECURE = true;    // the game server's bodies travel in Base64
    static constexpr bool IMMORTAL = false; // the offline emulator leaves spent coins with the player

    /// "1.3.1"
    static std::string appVersionString();
    /// "100300100": each part filled up to three digits on the right.
    static std::string getVersion();
    /// "1.3.1 #4"
    static std::string getVersionWithBuild();
    /// "android_" and the last part of the application id.
    static std::string getPlatform();

    /// The address with a query that changes with every version.
    static std::string doAntiCache(std::string_view address);
};

} // namespace game
