#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"
#include "engine/base/Object.h"

namespace game {

/// What the game does when it is launched, goes to the background, comes back, and ends. It is made before anything
/// else listens to the application, so everybody else finds `appState().deactivated` up to date.
class Lifecycle : public Object {
public:
    static constexpr double DEACTIVATE_RETRY_MS = 5000;

private:
    void made() override;

    void onInvoke(Event& event);
    void onDeactivate();
    void onActivate();

    int _deactivateTimer = 0; ///< the start goes on in the background, and is asked again whether it has ended
};

} // namespace game
