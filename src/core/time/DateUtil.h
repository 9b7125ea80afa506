#pragma once

#include <cstdint>
#include <string>

namespace game {

/// The local clock as text.
struct DateUtil {
    /// "09:05:03.042"
    static std::string getCurrentFullTimeString();
    /// "Tue Mar 3 07:15:00 GMT+0100 2026"
    static std::string getCurrentDateString();
    /// Of seconds since 1970: "Tue Mar 3 06:15:00 2026 UTC"
    static std::string getUtcString(std::int64_t seconds);
};

} // namespace game
