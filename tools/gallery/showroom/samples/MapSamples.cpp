// The dialogs of the maps.
#include "engine/time/Run.h"
#include "showroom/Sample.h"
#include "ui/dialogs/requests/MapDialogs.h"

namespace game {

Samples mapSamples() {
    return {
        {.request = Dialogs::SplashScreenSoc({}), .then = [](DisplayObject&) { step(6500); }},
    };
}

} // namespace game
