#include "state/MobileDevicePropertiesUtil.h"

#include "core/screen/Device.h"
#include "engine/base/Random.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Numbers.h"
#include "engine/services/Services.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <array>

namespace game {

std::string MobileDevicePropertiesUtil::getNID() {
    const Value stored = CachedSharedManager::getSetting(SharedManager::KEY_UINFO, SharedManager::NID);
    if (stored.truthy())
        return stored.toText();

    std::string seed = text(random());
    for (int more = 0; more < 2; ++more)
        seed += "_" + text(random());
    const std::string id = md5(seed);
    CachedSharedManager::setSetting(SharedManager::KEY_UINFO, SharedManager::NID, id);
    return id;
}

std::string MobileDevicePropertiesUtil::getSomeID() {
    return identifiers().idfa.empty() ? getNID() : identifiers().idfa;
}

std::string MobileDevicePropertiesUtil::model() {
    const eng::Device& device = services().device();
    const std::string name = device.brand + (device.brand.empty() || device.model.empty() ? "" : " ") + device.model;
    return name.empty() ? "unknown" : name;
}

std::string MobileDevicePropertiesUtil::getDeviceName() {
    return Device::isAndroid() ? "android" : model();
}

bool MobileDevicePropertiesUtil::iPhoneHD() {
    constexpr std::array MODELS = {"iPhone 5", "iPhone 5C", "iPhone 5S", "iPhone 6"};
    return std::ranges::count(MODELS, services().device().model) > 0;
}

} // namespace game
