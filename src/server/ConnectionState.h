#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"
#include "engine/formats/Value.h"

#include <functional>
#include <set>
#include <string>

namespace game {

constexpr const char* CONNECTION_LOG = "[Connection]"; ///< the channel of all that is done here

/// What the client of the servers knows between commands, and what it needs of the rooms above it.
struct ConnectionState {
    // Authentication.
    bool AuthSocReady = false;     ///< the current network is authenticated; cleared before every new authentication
    bool isUserConnection = false; ///< the running change of network was asked for by the player

    /// The accounts whose saves lack the life that is at stake in the level; none for a free one.
    std::set<std::string> levelPayers;

    // From replies.
    bool isFirstSync = false;   ///< the last login synchronised this social account for the first time
    int instanceSessionKey = 0; ///< goes back with every command
    Value wheelPrizes;          ///< the data that the paid wheel opens with

    // The reward link of the launch arguments.
    std::string invokeArguments;
    bool isSendAdLinkDataComplete = false;

    // Installed from above. Each may be absent.
    /// Leaves a social network whose authentication failed for a local one.
    std::function<void()> goOffline;
    /// After a failed request: the first world's map, when it is loaded, takes touches again.
    std::function<void()> unfreezeMap;
    /// The current player has paid for a roll of the wheel, and the save has it: the wheel opens or spins.
    std::function<void()> setRollBought;
};

inline ConnectionState& connectionState() {
    return runState<ConnectionState>();
}

} // namespace game
