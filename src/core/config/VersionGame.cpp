#include "core/config/VersionGame.h"

#include "core/log/SimpleLogger.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/formats/Unicode.h"
#include "engine/services/Services.h"

#include <algorithm>

namespace game {
namespace {

constexpr size_t DIGITS_OF_A_PART = 3;

/// Each is worked out at its first use.
struct Known {
    std::string versionNumber;
    std::string versionDigits;
    std::string platform;
};

std::string_view platformFamily() {
    const std::string manufacturer = lower(services().device().manufacturer);
    for (const std::string_view family : {"ios", "win", "amazon"}) {
        if (containsText(manufacturer, family))
            return family;
    }
    return "android";
}

} // namespace

std::string VersionGame::appVersionString() {
    std::string& number = runState<Known>().versionNumber;
    if (number.empty())
        number = services().device().appVersion;
    return number;
}

std::string VersionGame::getVersion() {
    std::string& digits = runState<Known>().versionDigits;
    if (!digits.empty())
        return digits;
    const std::string number = appVersionString();
    for (const std::string_view part : split(number, '.'))
        digits.append(part).append(DIGITS_OF_A_PART - std::min(part.size(), DIGITS_OF_A_PART), '0');
    SimpleLogger::i("[VersionGame]::getVersion -", digits);
    return digits;
}

std::string VersionGame::getVersionWithBuild() {
    return concat(appVersionString(), " #", build);
}

std::string VersionGame::getPlatform() {
    std::string& platform = runState<Known>().platform;
    if (platform.empty())
        platform = concat(platformFamily(), "_", split(services().device().appId, '.').back());
    return platform;
}

std::string VersionGame::doAntiCache(std::string_view address) {
    return concat(address, containsText(address, "?") ? "&" : "?", build, getVersion());
}

} // namespace game
