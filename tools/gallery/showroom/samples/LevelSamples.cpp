// The dialogs that start, leave and continue a level.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

Samples levelSamples() {
    return {};
}

} // namespace game
