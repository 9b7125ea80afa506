#pragma once

#include "social/networks/DeviceNetwork.h"

namespace game {

/// The player without any login, known by the id of the installation.
class NoNetwork : public DeviceNetwork {
public:
    explicit NoNetwork(const Value& params) : DeviceNetwork("[NoNetwork]", params) {}

    /// Counts as sent to all, at once.
    NetworkIds sendRequest(const std::string&, const NetworkIds& ids, RequestCallbacks callbacks) override {
        NetworkIds recipients = ids; // the callback may empty the caller's list
        callbacks.onOk(recipients, "");
        return recipients;
    }
};

} // namespace game
