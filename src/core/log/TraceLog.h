#pragma once

#include "core/util/Printable.h"

#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

namespace game {

/// Lines for a developer who watches the console; they never reach the log file.
///
///     [LOG] 09:05:03.042 » [framework.display.guiview] [object GUIView] built
class TraceLog {
public:
    enum Priority { INFO_PRIORITY = 1, LOG_PRIORITY, WARN_PRIORITY, ERROR_PRIORITY, FATAL_PRIORITY, NONE_PRIORITY };

    using Name = std::string_view;

    struct Settings {
        int defaultPriority = LOG_PRIORITY;
        bool isOmmitObjectAsSubChannel = false;
        int minChannelLength = 36;
        int minSubChannelLength = 26;
        std::function<void(const std::string& line)> output; ///< standard error when there is none
    };

    /// The first argument behind a channel: usually the calling object, or a text in its place.
    struct SubChannel {
        template <class T>
        SubChannel(const T& value) : printable(value), isText(std::is_convertible_v<const T&, std::string_view>) {}
        Printable printable;
        bool isText;
    };

    // clang-format off
    template <class... A> static void info(const A&... a) { print(INFO_PRIORITY, {a...}); }
    template <class... A> static void log(const A&... a) { print(LOG_PRIORITY, {a...}); }
    template <class... A> static void warn(const A&... a) { print(WARN_PRIORITY, {a...}); }
    template <class... A> static void error(const A&... a) { print(ERROR_PRIORITY, {a...}); }
    template <class... A> static void fatal(const A&... a) { print(FATAL_PRIORITY, {a...}); }

    // With a channel. One whose priority is above LOG_PRIORITY is silent at every level.
    template <class... A> static void info2(Name channel, const A&... a) { print(INFO_PRIORITY, channel, {a...}); }
    template <class... A> static void log2(Name channel, const A&... a) { print(LOG_PRIORITY, channel, {a...}); }
    template <class... A> static void warn2(Name channel, const A&... a) { print(WARN_PRIORITY, channel, {a...}); }
    template <class... A> static void error2(Name channel, const A&... a) { print(ERROR_PRIORITY, channel, {a...}); }
    template <class... A> static void fatal2(Name channel, const A&... a) { print(FATAL_PRIORITY, channel, {a...}); }
    // clang-format on

    // Choosing what is printed. A priority of 0 stands for the default one.
    static void setChannelPriority(const std::string& channel, int priority);
    static void setChannelsPriorityByData(const std::map<std::string, int>& priorities);
    static void resetChannelsPriority();
    static Settings& settings();

    // A class by its name, a number with three decimals, all else as it is printed.
    static std::string toString(const std::type_info& type);
    static std::string toString(const Value& value);

private:
    static void print(Priority level, std::initializer_list<Printable> arguments);
    static void print(Priority level, std::string_view channel, std::initializer_list<SubChannel> arguments);
};

} // namespace game
