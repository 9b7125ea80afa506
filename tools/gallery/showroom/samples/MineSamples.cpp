// Mines and buildings.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {

Samples mineSamples() {
    return {};
}

} // namespace game
