/*
 * Answers from the reachability flag of the device service and logs the answer; on the "WEB"
 * platform it is a fixed true and the flag is not read.
 */
#include "core/net/NetworkUtil.h"

#include "core/log/SimpleLogger.h"
#include "core/screen/Device.h"
#include "engine/services/Services.h"

namespace game {

bool NetworkUtil::checkNetworkConnection() {
    if (Device::platform() == "WEB") {
        SimpleLogger::i("[NetworkUtil]::checkNetworkConnection - EMULATOR: true");
        return true;
    }
    const bool reachable = services().device().reachable;
    SimpleLogger::i("[NetworkUtil]::checkNetworkConnection -", reachable);
    return reachable;
}

} // namespace game
