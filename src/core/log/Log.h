#pragma once

#include "core/util/Printable.h"

#include <functional>
#include <initializer_list>
#include <string>

namespace game {

/// The texts of this run's log file and of the one before it.
struct LogData {
    std::string log;
    std::string oldLog; ///< with a header that tells who and what is playing
};

/// The log of the run, "log.txt" in application storage. A line is the seconds since the start, the level's prefix
/// and the arguments (see Printable), with a blank between them:
///
///     Log::i("[Board]::fill -", "tries", 5);   // 12.345 [INFO] [Board]::fill - tries 5
///
/// Logging never throws. The values of secret fields, in open data or in texts, are hidden, because the log gets
/// uploaded.
class Log {
public:
    enum class Level { Plain, Info, Debug, Warning, Error };
    using Hook = std::function<void(Printables)>;

    // Writing a line. `add` has no prefix, and writes nothing when its first argument is empty.
    // clang-format off
    template <class... A> static void add(const A&... arguments) { write(Level::Plain, {arguments...}); }
    template <class... A> static void i(const A&... arguments) { write(Level::Info, {arguments...}); }
    template <class... A> static void n(const A&... arguments) { write(Level::Debug, {arguments...}); }
    template <class... A> static void w(const A&... arguments) { write(Level::Warning, {arguments...}); }
    template <class... A> static void e(const A&... arguments) { write(Level::Error, {arguments...}); }
    // clang-format on
    static void write(Level level, std::initializer_list<Printable> arguments);
    static void writeAll(Level level, Printables arguments);

    // A server's reply, made fit for the log: level data and secrets replaced, cut to 3000 characters.
    static std::string optimize(const Value& value);
    static Value replacer(const std::string& key, const Value& value);

    // Listening in. A level's hook gets the arguments before the line is written, also while writing is off.
    static void setHook(Level level, Hook hook);
    static void setAddLog(Hook hook) { setHook(Level::Plain, std::move(hook)); }
    static void setInfoLog(Hook hook) { setHook(Level::Info, std::move(hook)); }
    static void setDebugLog(Hook hook) { setHook(Level::Debug, std::move(hook)); }
    static void setWarnLog(Hook hook) { setHook(Level::Warning, std::move(hook)); }
    static void setErrorLog(Hook hook) { setHook(Level::Error, std::move(hook)); }

    // For tools that play thousands of levels: while off, no text is built and no file touched, for this run.
    static void setEnabled(bool enabled);
    static bool enabled();

    // The files. Both include every line written so far.
    static void writeBufferToFile();
    static LogData getLoggerData();

    /// Uploads both files for support, behind a spinner. The callback comes when the upload has ended, either way;
    /// not when the device is offline or an upload is running already.
    static void sendReport(std::function<void()> callback = {});
};

} // namespace game
