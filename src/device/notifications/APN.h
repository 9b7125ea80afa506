#pragma once

namespace game {

/// Notifications that the server sends to the device.
struct APN {
    /// Registers the device, once in a run. Its token goes to the address that the configuration names, unless that
    /// server has it already.
    static void subscribe();
};

} // namespace game
