#pragma once

#include "core/Prelude.h"

#include <exception>
#include <string>
#include <string_view>

namespace eng {
class Dispatcher;
struct Uncaught;
} // namespace eng

namespace game {

/// How the boot classes give up: they throw on purpose, so that the global handler logs and reports the failure.
struct BugReporter {
    /// The event on the error dispatcher; its data is the Uncaught.
    static constexpr std::string_view UNCAUGHT_ERROR = "uncaughtError";

    /// Prints the message, then throws the error, or a new one with that message.
    [[noreturn]] static void errorReport(const std::string& message, std::exception_ptr error = nullptr);

    /// Passes an error that escaped on to the error dispatcher; without one it calls `errorReport`.
    static void uncaughtErrorHandler(Uncaught& event);
    static void setErrorEventDispatcher(Dispatcher* dispatcher);
};

} // namespace game
