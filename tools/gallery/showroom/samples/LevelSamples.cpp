// The dialogs that start, leave and continue a level.
#include "showroom/Company.h"
#include "showroom/Sample.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

// A second sample of the same dialog needs a state to tell them apart. Where a sample prepares
// friends or a copied level, its number must equal the id in the request.
Samples levelSamples() {
    return {
        {Dialogs::PopupLevelStart({.id = 1007})},
        {Dialogs::PopupLevelStart({.id = 1018}), "friends", [] { Showroom::joinFriends(1018); }},
        {Dialogs::PopupLevelStartBoss({.id = 1015})},
        {Dialogs::PopupLevelStartBoss({.id = 1015}), "vip", Showroom::giveVip},
        {Dialogs::PopupMineStart({.id = 10001}), "", [] { Showroom::copyLevel(10001); }},
        {Dialogs::PopupLevelExit},
    };
}

} // namespace game
