#pragma once

#include "tools/server/Exchange.h"

/// What the save backend and the game server both know of a save.
namespace backend {

/// Refuses the request unless this is an object with a `user`.
void checkSave(const Value& save);

/// Puts the save into the record's field "save", unless the one that is there has come further: it is behind on neither
/// map and ahead on one. Then that one stays, and the result is false. Clocks cannot tell which save is the older: a
/// device that has lost its storage sends a brand-new one.
bool takeSave(const Value& record, const Value& save);

/// A save names the purchases that it contains. The record gathers those of all the player's devices, and the reply
/// tells the ones that this save lacks. False when there was nothing new for the record.
bool tellPurchases(const Value& record, const Value& save, const Value& reply);

} // namespace backend
