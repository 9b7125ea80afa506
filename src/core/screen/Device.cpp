/*
 * Answers questions about the device from the manufacturer text and dpi of the device service and
 * from the stage's short side.
 */
#include "core/screen/Device.h"

#include "core/Prelude.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/services/Services.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr double SD_COEFFICIENT = 0.5;
constexpr double SCALE_COEFFICIENT = 1.3; ///< how far the low-resolution art may be enlarged
constexpr double LARGEST_PHONE_INCHES = 3;

double shortSide() {
    return std::min(stage().width(), stage().height());
}

struct ScreenClass {
    // The bound is 1536 × 0.5 × 1.3 = 998.4: a short side of 998.9 is cut to 998 and gives "SD",
    // while 999 gives "HD".
    bool hd = std::trunc(shortSide()) > Device::HD_HEIGHT* SD_COEFFICIENT* SCALE_COEFFICIENT;
};

} // namespace

std::string Device::platform() {
    if (isAndroid())
        return "AND";
    return isIOS() ? "IOS" : "WEB";
}

bool Device::isAndroid() {
    return containsText(services().device().manufacturer, "Android");
}

bool Device::isIOS() {
    return containsText(services().device().manufacturer, "iOS");
}

std::string Device::type() {
    return runState<ScreenClass>().hd ? "HD" : "SD";
}

bool Device::isTablet() {
    // A short side of 1080 pixels at 400 dpi is 2.7 inches, so not a tablet.
    return shortSide() / services().device().dpi > LARGEST_PHONE_INCHES;
}

} // namespace game
