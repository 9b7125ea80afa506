#pragma once

#include "core/Prelude.h"

#include <cstdint>
#include <exception>
#include <string>

namespace eng {
struct Uncaught;
}

namespace game {

/// The handler of errors that escape, stack traces, and two short time texts.
struct HelpFunctions {
    /// Errors of this id are logged, but not reported.
    static constexpr int UNREPORTED_ERROR_ID = 3768;

    /// Logs and reports the error; the application goes on.
    static void globalErrorHandler(Uncaught& event);
    /// Where the error was made, or without one the caller's stack; "" when that is not known.
    static std::string getStackTrace(const std::exception* error = nullptr);

    /// In the current language: hours and minutes from one hour up, else minutes and seconds.
    static std::string getSimpleTimeString(int64_t seconds);
    /// "26:05:09" of seconds, or "26:05:09.42" of milliseconds.
    static std::string getSimpleDateString(int64_t time, bool withMilliseconds = false);
};

} // namespace game
