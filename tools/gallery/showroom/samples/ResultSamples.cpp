// The dialogs that tell how a level ended.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

Samples resultSamples() {
    return {};
}

} // namespace game
