#include "shell/Application.h"

#include "core/Prelude.h"
#include "engine/time/App.h"

namespace game {

void closeApplication() {
    // The end passes through the background, which does both.
    app().exit();
}

} // namespace game
