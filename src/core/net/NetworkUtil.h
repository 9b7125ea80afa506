#pragma once

namespace game {

struct NetworkUtil {
    /// Whether the device has a network at all. Nothing is sent, so it says nothing about the internet.
    static bool checkNetworkConnection();
};

} // namespace game
