#pragma once

#include <string>

namespace game {

/// The local clock as text.
struct DateUtil {
    /// "09:05:03.042"
    static std::string getCurrentFullTimeString();
    /// "Sun Dec 20 18:08:08 GMT+0100 2026"
    static std::string getCurrentDateString();
    /// Of seconds since 1970: "Sun Dec 20 17:08:08 2026 UTC"
    static std::string getUtcString(int seconds);
};

} // namespace game
