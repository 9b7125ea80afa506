#pragma once

#include <string>
#include <string_view>

namespace game {

/// The login network that the player is on, by its code. Each network has a save of its own.
struct CurrentNetwork {
    // The local networks: no friends and no game server.
    static constexpr const char* NO = "no";
    static constexpr const char* ADV = "adv";
    static constexpr const char* GAME_SERVICE = "gpg";
    // The social ones.
    static constexpr const char* FBMOBILE = "fbm";
    static constexpr const char* VKMOBILE = "vkm";
    static constexpr const char* OKMOBILE = "okm";
    static constexpr const char* MMMOBILE = "mmm";

    static std::string network();
    /// The one before the last change; a network without a save takes over that one's.
    static std::string old_network();
    /// Setting the current code again changes nothing.
    static void setNetwork(const std::string& code);

    static bool isLocal(std::string_view code) { return code == NO || code == ADV || code == GAME_SERVICE; }
    static bool isNO() { return isLocal(network()); }
    static bool isFb() { return network() == FBMOBILE; }
    static bool isVK() { return network() == VKMOBILE; }
    static bool isOK() { return network() == OKMOBILE; }
    static bool isMM() { return network() == MMMOBILE; }
    static bool isSoc() { return isFb() || isVK() || isOK() || isMM(); }
};

} // namespace game
