// Coins, lives, boosters and their sales.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

Samples shopSamples() {
    return {};
}

} // namespace game
