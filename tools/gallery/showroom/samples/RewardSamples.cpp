// Wheel, daily bonus and gifts.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

Samples rewardSamples() {
    return {};
}

} // namespace game
