#pragma once

#include "core/Prelude.h"
#include "engine/time/Promise.h"

#include <functional>
#include <string>
#include <string_view>

namespace eng {
class Dispatcher;
}

namespace game {

/// Is there a connection? It fetches a small file to find out: when asked and, while allowed, every ten seconds. The
/// status is offline until the first probe has succeeded.
class NetworkChecker {
public:
    // Events on `dispatcher()`. CHANGE comes before either of the two that follow it.
    static constexpr std::string_view CHANGE = "change";
    static constexpr std::string_view CONNECTION_AVAILABLE = "connection_available";
    static constexpr std::string_view CONNECTION_LOST = "connection_lost";
    static constexpr std::string_view CONNECTION_LOST_POPUP = "connection_lost_popup";

    static constexpr double PING_INTERVAL = 10'000;
    static constexpr double REQUEST_IDLE_TIMEOUT = 3000;
    static constexpr double CHECK_TIMEOUT = 3000;
    static constexpr const char* DEFAULT_PING_URL = "https://www.example.com/"; ///< until the configuration is applied
    static constexpr const char* LOG_CH = "[NetworkChecker]";

    // Asking. With `showPopup`, being offline raises CONNECTION_LOST_POPUP.
    /// Resolves with true, or rejects with the reason. All who ask during one probe share its result.
    static Promise<bool> checkNetwork(bool showPopup = false);
    /// The last known status, without a probe.
    static bool getNetworkAvailable(bool showPopup = false);
    static Dispatcher& dispatcher();

    // Steering it. Each change starts a probe.
    static void setPingURL(const std::string& url);
    /// Off in the background: checks are answered from the last known status.
    static bool enabled();
    static void setEnabled(bool enabled);
    /// Off during a level: only a check that is asked for probes.
    static bool autoCheck();
    static void setAutoCheck(bool autoCheck);

    /// The device's own word on its network, once its services have started. When that is "no", nothing is sent.
    static void setReachability(std::function<bool()> isNetworkReachable);
};

} // namespace game
