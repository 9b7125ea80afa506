#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"

#include <functional>
#include <string>

namespace game {

/// How far the application has come. The application object writes it; every room may read it.
struct AppState {
    /// Tells the loader that a weighted part of the start is done to `fraction`. Nothing once the loader has gone.
    void setLoadPartProgress(const std::string& part, double fraction, const std::string& text = "") const {
        if (onLoadPartProgress)
            onLoadPartProgress(part, fraction, text);
    }

    bool isInstall = false;   ///< the first run of this installation
    double firstStartApp = 0; ///< the time of that run, in seconds
    bool isLoading = false;   ///< the loader is still shown
    int loadTime = 0;         ///< whole seconds that the start took
    bool langReady = false;   ///< no dialog opens before
    bool deactivated = false; ///< in the background: saves are written at once

    std::function<void(const std::string& part, double fraction, const std::string& text)> onLoadPartProgress;
};

inline AppState& appState() {
    return runState<AppState>();
}

} // namespace game
