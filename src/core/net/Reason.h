#pragma once

namespace game {

/// The texts with which promises are rejected. A reason is one of them, perhaps followed by a blank and details.
struct Reason {
    static constexpr const char* NETWORK_ERROR = "Network Error";
    static constexpr const char* IO_ERROR = "IO Error";             // a native service failed
    static constexpr const char* INTERNAL_ERROR = "Internal Error"; // unreadable reply, or a state that forbids it
    static constexpr const char* CANCEL = "Cancel";
    static constexpr const char* TIMEOUT = "Timeout";
    static constexpr const char* DISABLED = "Disabled";
    static constexpr const char* UNSUPPORTED = "Unsupported";
    static constexpr const char* UNKNOWN = "Unknown";
};

} // namespace game
