#pragma once

namespace game {

/// Notifications that the server sends to the device.
struct APN {
    /// Registers the device, once in a run. Its token goes to the address of the setting "push_token_url", unless that
    /// server has it already.
    static void subscribe();
};

} // namespace game
