#pragma once

#include "core/Prelude.h"
#include "engine/time/Promise.h"

#include <string>

namespace game {

/// Chooses, connects and switches the login network.
///
/// A switch logs in, makes the network's save the player's, loads the profile, and authenticates. Whatever fails on
/// the way, it ends on a network that works and with the root unlocked, and one of two events
/// (SOCIAL_NETWORK_CHANGED, …_CANCEL) tells how. A new switch takes the place of one that is running.
class MobileNetworkingManager {
public:
    static constexpr const char* LOG_CH = "[MobileNetworkingManager]";

    struct Options {
        bool showLoader = false;
        bool blockTouch = false;
        bool isUserAction = false;
    };

    MobileNetworkingManager() = delete;

    // At the start, in this order.
    /// Looks up the advertising id and the device's id.
    static void initDeviceID();
    /// Signs in to the game service.
    static void init();
    /// Once those have answered, connects the network of the last run or the best local one; reports "INIT_USER".
    static void initGameServiceNetwork();

    /// The player's tap on a login button: logs in to Facebook, or out of it. Resolves with the network's code when
    /// it ends on a social one, else rejects with "Cancel".
    static Promise<std::string> connectToSocialWeb();

    static void connectTo(const std::string& network, Options options);
    /// Back to a local network, without friends and mail. The next start tries the social one again, unless the
    /// player asked for this.
    static void goOffline(Options options);
    static bool isSwitching();
};

} // namespace game
