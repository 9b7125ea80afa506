#pragma once

#include "core/net/BaseProvider.h"

namespace game {

/// Available while the internet probe's last known status is online.
class NetworkStatusProvider : public BaseProvider {
protected:
    void made() override;

private:
    void update();
};

} // namespace game
