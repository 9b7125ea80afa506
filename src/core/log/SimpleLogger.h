#pragma once

#include "core/log/Log.h"

#include <string_view>

namespace game {

/// The log of boot, configuration, texts and statistics. Each level goes where it was routed; until then its lines
/// are dropped. The start of the application routes all five to Log (installDiagnostics).
class SimpleLogger {
public:
    // clang-format off
    template <class... A> static void a(const A&... arguments) { route(Log::Level::Plain, {arguments...}); }
    template <class... A> static void i(const A&... arguments) { route(Log::Level::Info, {arguments...}); }
    template <class... A> static void n(const A&... arguments) { route(Log::Level::Debug, {arguments...}); }
    template <class... A> static void w(const A&... arguments) { route(Log::Level::Warning, {arguments...}); }
    template <class... A> static void e(const A&... arguments) { route(Log::Level::Error, {arguments...}); }
    // clang-format on

    /// Routes the level "a", "i", "n", "w" or "e". False for any other name.
    static bool overrideLogMethod(std::string_view name, Log::Hook call);
    /// Routes every level to the same level of Log.
    static void routeToLog();

private:
    static void route(Log::Level level, std::initializer_list<Printable> arguments);
};

} // namespace game
