#pragma once

#include "tools/server/Exchange.h"

/// What the save backend and the game server both know of a save.
namespace backend {

/// Refuses the request unless this is an object with a `user`.
void checkSave(const Value& save);

/// Puts the save into the record's field "save", and gives what the device lacks then: nothing, the whole save that the
/// record keeps in place of this one, or the levels that another device has won.
///
/// A save that knows its `revision` replaces the one that it has grown from, and no other; of levels the better record
/// of both stays. Without a revision, the save that has come further on the maps stays. Clocks cannot tell which save
/// is the older: a device that has lost its storage sends a brand-new one.
Value takeSave(Value record, const Value& save);

/// A save names the purchases that it contains. The record gathers those of all the player's devices, and the reply
/// tells the ones that this save lacks.
void tellPurchases(Value record, const Value& save, Value reply);

} // namespace backend
