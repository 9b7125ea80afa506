#pragma once

#include "engine/base/Bytes.h"

// The player's data, as JSON. Whatever it holds, the player must get into the game, and be able to play and to buy.
namespace fuzz {

/// As the save that the start finds.
bool readSave(eng::ByteView bytes);
/// As a reply of the game server.
bool readReply(eng::ByteView bytes);

} // namespace fuzz
