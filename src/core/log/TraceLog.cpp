/*
 * Composes console lines and decides by channel whether they appear. The print with a channel asks
 * passes first, then joins channel and arguments into one text for the plain print, which adds
 * mark and time and gives the line to the configured output or to standard error. Priorities and
 * settings are read from the run state at each call, so a change holds from the next line on.
 */
#include "core/log/TraceLog.h"

#include "core/time/DateUtil.h"
#include "core/util/ObjectUtil.h"
#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Value.h"

#include <cstdio>

namespace game {
namespace {

constexpr const char* MARKS[] = {"[INF]", "[LOG]", "[WARN]!", "[ERROR]!!!", "[FATAL]!!!!!!"};

struct Channels : std::map<std::string, int, std::less<>> {};

// A channel set to WARN_PRIORITY, 3, fails against LOG_PRIORITY, 2. One set to 0 or not set at all
// is judged by the default, which starts at 2 and passes.
bool passes(std::string_view channel) {
    const Channels& channels = runState<Channels>();
    const auto found = channels.find(channel);
    const bool hasOwn = found != channels.end() && found->second != 0;
    return (hasOwn ? found->second : TraceLog::settings().defaultPriority) <= TraceLog::LOG_PRIORITY;
}

} // namespace

void TraceLog::setChannelPriority(const std::string& channel, int priority) {
    runState<Channels>()[channel] = priority;
}

void TraceLog::setChannelsPriorityByData(const std::map<std::string, int>& priorities) {
    // Channels that the data does not name keep their priority.
    for (const auto& [channel, priority] : priorities)
        setChannelPriority(channel, priority);
}

void TraceLog::resetChannelsPriority() {
    runState<Channels>().clear();
}

TraceLog::Settings& TraceLog::settings() {
    return runState<Settings>();
}

std::string TraceLog::toString(const std::type_info& type) {
    return ObjectUtil::treatClassName(type);
}

std::string TraceLog::toString(const Value& value) {
    return value.isNumber() ? fixed(value.toNumber(), 3) : concat(value);
}

void TraceLog::print(Priority level, std::initializer_list<Printable> arguments) {
    // Priorities start at 1 and MARKS at 0, so LOG_PRIORITY, 2, takes "[LOG]".
    const std::string line =
        concat(MARKS[level - INFO_PRIORITY], " ", DateUtil::getCurrentFullTimeString(), " » ", joined(arguments));
    if (settings().output)
        settings().output(line);
    else
        std::fprintf(stderr, "%s\n", line.c_str());
}

void TraceLog::print(Priority level, std::string_view channel, std::initializer_list<SubChannel> arguments) {
    if (!passes(channel))
        return;
    std::string text = concat("[", channel, "]");
    for (const SubChannel& argument : arguments) {
        text += ' ';
        // Only the first argument can count as the calling object; a text in that place is printed
        // whatever the setting.
        const bool isObjectSubChannel = &argument == arguments.begin() && !argument.isText;
        if (!isObjectSubChannel || !settings().isOmmitObjectAsSubChannel)
            argument.printable.appendTo(text);
    }
    print(level, {text});
}

} // namespace game
