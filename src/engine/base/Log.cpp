#include "engine/base/Log.h"

#include "engine/base/RunState.h"

#include <array>
#include <cstdio>

namespace eng {
namespace {

constexpr std::array LEVEL_NAMES = {"debug", "info", "warning", "error"};

struct LogState {
    LogSink sink;
    bool inSink = false; ///< what the sink itself makes the engine log goes to standard error
};

void print(LogLevel level, std::string_view text) {
    std::fprintf(stderr, "%s: %.*s\n", LEVEL_NAMES[static_cast<std::size_t>(level)], static_cast<int>(text.size()),
                 text.data());
}

} // namespace

void setLogSink(LogSink sink) {
    runState<LogState>().sink = std::move(sink);
}

void logMessage(LogLevel level, std::string_view text) {
    LogState* state = runStateIfMade<LogState>();
    if (!state || !state->sink || state->inSink)
        return print(level, text);
    state->inSink = true;
    try {
        LogSink(state->sink)(level, text);
    } catch (...) {
        print(level, text);
    }
    state->inSink = false;
}

void logWarning(std::string_view text) {
    logMessage(LogLevel::Warning, text);
}

} // namespace eng
