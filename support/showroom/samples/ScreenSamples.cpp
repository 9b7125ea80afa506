// What does not go through the dialog manager.
#include "engine/time/Run.h"
#include "showroom/Sample.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

Sample toast(bool restored) {
    return {.state = restored ? "restored" : "lost",
            .screen = "PopupConnection",
            .open =
                [restored] {
                    PopupConnection::show(restored);
                    stepUntil([] { return PopupConnection::instance()->onStage(); }, 1000);
                    return PopupConnection::instance();
                },
            .close = [] { step(3000); }};
}

} // namespace

Samples screenSamples() {
    return {toast(false), toast(true)};
}

} // namespace game
