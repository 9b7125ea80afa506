#pragma once

#include "core/util/ObjectUtil.h"

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

namespace game {

/// The automatic error report: this run's log, posted under a tag that names the failure.
///
///     catch (const std::exception& error) { Autolog::sendLogToServer("display_startlevel", error); }
class Autolog {
public:
    static constexpr const char* LOG_CH = "[Autolog]";
    static constexpr int MAX_REPORTS_PER_MINUTE = 20;
    static constexpr size_t MAX_LOG_BYTES = 128 << 10; ///< of a report
    using ScreenShot = std::function<std::string(double scale, int rotation, int quality)>;

    // Reporting. Every failure is logged; only the posts are limited. These never throw.
    static void sendLogToServer(std::string_view tag = "null", const std::exception* error = nullptr);
    static void sendLogToServer(std::string_view tag, const std::exception& error) { sendLogToServer(tag, &error); }

    // Settings. Without an endpoint nothing is posted.
    static void setEndpoint(std::string url, std::string reportUserId);
    /// Gives the picture that goes with a report, in Base64.
    static void setGetScreenShotBase64(ScreenShot hook); ///< nothing here calls it

    /// The name of the object's most derived class, without namespaces; "null" for none.
    template <class T>
    static std::string getObjectClassName(const T* object) {
        return object ? ObjectUtil::treatClassName(typeid(*object)) : "null";
    }
};

} // namespace game
