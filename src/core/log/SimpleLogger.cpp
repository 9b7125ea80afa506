/*
 * Keeps one hook per level in the run state and hands each line to the hook of its level.
 * overrideLogMethod finds the slot by the letter's place in LEVEL_NAMES, route by the number of
 * the Log::Level, so the two orders must agree.
 */
#include "core/log/SimpleLogger.h"

#include "engine/base/RunState.h"

#include <array>

namespace game {
namespace {

/// In the order of Log::Level.
constexpr std::string_view LEVEL_NAMES = "ainwe";

struct Routes : std::array<Log::Hook, LEVEL_NAMES.size()> {};

} // namespace

bool SimpleLogger::overrideLogMethod(std::string_view name, Log::Hook call) {
    // The size is checked first, because find would give 0 for an empty name and 1 for "in".
    const size_t level = name.size() == 1 ? LEVEL_NAMES.find(name) : LEVEL_NAMES.npos;
    if (level == LEVEL_NAMES.npos || !call) {
        // This line takes the route of "e" itself, so it is dropped while that one is empty.
        e(concat("overrideLogMethod(", name, ",", call ? "function" : "null", ") failed to override method with name:"),
          name);
        return false;
    }
    runState<Routes>()[level] = std::move(call);
    return true;
}

void SimpleLogger::routeToLog() {
    for (size_t level = 0; level < LEVEL_NAMES.size(); ++level) {
        overrideLogMethod(LEVEL_NAMES.substr(level, 1),
                          [level](Printables arguments) { Log::writeAll(static_cast<Log::Level>(level), arguments); });
    }
}

void SimpleLogger::route(Log::Level level, std::initializer_list<Printable> arguments) {
    if (const Log::Hook& call = runState<Routes>()[static_cast<size_t>(level)])
        call(arguments);
}

} // namespace game
