#pragma once

#include <functional>
#include <string_view>

namespace eng {

enum class LogLevel { Debug, Info, Warning, Error };
using LogSink = std::function<void(LogLevel, std::string_view text)>;

/// Where the engine's own messages go for the rest of the run; none means standard error.
void setLogSink(LogSink sink);

/// For the loop's thread only: a worker hands its complaint over with its result.
void logMessage(LogLevel level, std::string_view text);
/// A bad argument or a missing thing that the engine goes on from.
void logWarning(std::string_view text);

} // namespace eng
