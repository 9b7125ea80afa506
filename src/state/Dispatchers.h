#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

namespace game {

// The application-wide channels beside the bus of EventManager. Each event name belongs to one of them.

/// News of the player's record, the friends and the language: NetworkEvent and BodyEvent.
Dispatcher& GLOBAL_DISPATCHER();
/// The steps of the map tutorial, and the refresh of friends' panels.
Dispatcher& displayDispatcher();

} // namespace game
