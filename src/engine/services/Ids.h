#pragma once

#include "engine/time/Promise.h"

#include <string>

namespace eng {

/// What the platform knows this device and this installation by. Where it knows nothing: "Unsupported".
class Ids {
public:
    virtual ~Ids() = default;

    virtual Promise<std::string> advertising() = 0;
    virtual Promise<std::string> device() = 0;
    /// The link through which the game was installed.
    virtual Promise<std::string> referrer() = 0;
};

} // namespace eng
