#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/base/Error.h"

#include <functional>
#include <string>
#include <vector>

namespace eng {

/// The data of "invoke".
struct Invocation {
    std::vector<std::string> arguments;
    std::string reason = "standard";
    bool fromNotification = false;
};

/// The application as the system sees it: its start, its trips to the background, its end.
class App : public Dispatcher {
public:
    static constexpr std::string_view FRAME = "frame";   ///< every frame, whether the engine runs or not
    static constexpr std::string_view INVOKE = "invoke"; ///< once; kept until somebody listens
    // The window is shown again; it is hidden or minimised. Losing the focus raises neither.
    static constexpr std::string_view ACTIVATE = "activate";
    static constexpr std::string_view DEACTIVATE = "deactivate";
    static constexpr std::string_view NETWORK_CHANGE = "networkChange";
    static constexpr std::string_view EXITING = "exiting";

    /// Ends the application when the running handler has returned: "deactivate", "exiting", stores written. Closing the
    /// window and the signals that end a process do the same.
    void exit();
    /// From the call of `exit()` on.
    bool exiting() const;

    /// The window calls it when it is hidden or shown; so do tests.
    void setBackground(bool background);
    bool inBackground() const { return _inBackground; }

    /// An object of texts, from the arguments of the form `--name=value`.
    Value launch() const;
    /// Every handler hears every exception that escapes from a callback, in the order of installation.
    void onUncaught(std::function<void(Uncaught&)> handler, Object* owner = nullptr);

    // The screen.
    void keepAwake(bool awake) { _keepsAwake = awake; }
    bool keepsAwake() const { return _keepsAwake; }
    std::string_view orientation() const { return "default"; }
    /// Accepted; a desktop's screen does not turn.
    void setOrientation(std::string_view) {}

private:
    void listenerAdded(std::string_view type, Token) override;
    void invoke();

    bool _inBackground = false;
    bool _keepsAwake = false;
    bool _invoked = false;
};

App& app();

} // namespace eng
