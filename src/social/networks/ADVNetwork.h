#pragma once

#include "social/networks/DeviceNetwork.h"

namespace game {

/// The player as the device's advertising id. A request to friends is never answered.
class ADVNetwork : public DeviceNetwork {
public:
    explicit ADVNetwork(const Value& params) : DeviceNetwork("[ADVNetwork]", params) {}
};

} // namespace game
