#pragma once

#include <string>

namespace game {

/// The servers' addresses, put together from what the configuration tells.
struct IpManager {
    // The scheme put before "//"; "http:" until the configuration is applied.
    static std::string URL_PREFIX();
    static void setURL_PREFIX(std::string prefix);

    // Where the configuration document lies.
    static std::string configURL();
    static void setConfigURL(std::string url);

    // The web server. It is fixed at its first use, so ask only after the configuration is applied.
    static std::string serverURL();
    static std::string imgURL();
    static bool isLocal();

    // The folder of the remote language files; one on the web server until it is set.
    static std::string langURL();
    static void setLangURL(std::string url);
};

} // namespace game
