#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"

#include <string>

namespace game {

/// What the platform's services call the player; "" while unknown. Login switching looks them up.
struct Identifiers {
    std::string gs_uid;   ///< of the game service
    std::string idfa;     ///< the advertising id
    std::string deviceId; ///< the platform's own id of the device
    std::string cp_id;    ///< Facebook's token for business: a secret
};

inline Identifiers& identifiers() {
    return runState<Identifiers>();
}

/// The device, as the servers and the log know it.
struct MobileDevicePropertiesUtil {
    /// The id of this installation, made once and kept.
    static std::string getNID();
    /// The advertising id when it is known, else that of the installation.
    static std::string getSomeID();

    /// Brand and model.
    static std::string model();
    static std::string getDeviceName();
    /// One of the small phones with a dense screen, on which some art is shown at half size.
    static bool iPhoneHD();
};

} // namespace game
