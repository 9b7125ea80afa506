// The dialogs of the maps.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/MapDialogs.h"

namespace game {

Samples mapSamples() {
    return {};
}

} // namespace game
