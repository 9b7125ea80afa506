#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

#include <functional>
#include <string>

namespace game {

class MineData;

/// What the player's models and catalogs need of the rooms above them. Until a room has put its function here, the
/// call does nothing.
struct PlayerHost {
    // The analytics.
    std::function<void()> coinsNoneLeft = [] {};
    std::function<void(const std::string& kind, int id, const std::string& reason)> unlockFeature = [](auto&&...) {};

    // The server client.
    /// The wait for the next location is over.
    std::function<void()> openLocation = [] {};
    /// Asks the save backend, for the lists of actions. Without it they fail to load.
    std::function<Promise<Value>(const std::string& method)> callMobileServer;
    /// The mine's wait for its free spin was set anew, and belongs in the save.
    std::function<void(MineData& mine)> mineTimeChanged = [](MineData&) {};
};

inline PlayerHost& playerHost() {
    return runState<PlayerHost>();
}

} // namespace game
