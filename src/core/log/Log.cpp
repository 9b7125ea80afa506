#include "core/log/Log.h"

#include "core/log/HelpFunctions.h"
#include "core/log/LogLoader.h"
#include "core/log/Logger.h"
#include "core/log/Secrets.h"
#include "core/log/TraceLog.h"
#include "engine/base/RunPhase.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"

#include <array>

namespace game {
namespace {

constexpr std::array PREFIXES = {"", " [INFO]", " [DEBUG]", " [WARNING]", " [ERROR]"};
constexpr size_t MAX_OPTIMIZED_CHARACTERS = 3000;

struct LogState {
    std::array<Log::Hook, PREFIXES.size()> hooks;
    bool enabled = true;
    bool busy = false;
};

/// Runs work on the log, unless that work itself is what logs. A failure goes to the console, the only place left.
template <class Work>
void exclusively(Work work) {
    LogState& state = runState<LogState>();
    if (std::exchange(state.busy, true))
        return;
    try {
        work();
    } catch (const std::exception& error) {
        TraceLog::error("[Log]", error);
    } catch (...) {
        TraceLog::error("[Log]", "unknown error");
    }
    state.busy = false;
}

/// Runs work on the files, where there are any. A logger that was made by a last word of a destructor would move this
/// run's file away as the old one; outside a run there is no storage.
template <class Work>
void withLogger(Work work) {
    if (Log::enabled() && (runStateIfMade<Logger>() || (!runIsEnding() && !config().storageDir.empty())))
        exclusively([&] { work(runState<Logger>()); });
}

std::string safeJson(const Value& value, const JsonFilter& filter) {
    try {
        return writeJson(value, filter);
    } catch (const std::exception&) {
        return "[object Object]"; // too deep, or it holds itself
    }
}

/// Documents and links may also come as texts, or inside lists and optionals.
std::string withoutSecrets(const std::string& text) {
    if (text.starts_with('{') || text.starts_with("[{")) {
        if (const std::optional<Value> document = tryParseJson(text))
            return safeJson(*document, Secrets::hideField);
    }
    const size_t query = text.find_first_of("?#", text.find("://"));
    return query == text.npos ? text : text.substr(0, query) + Secrets::hideInText(text.substr(query));
}

void appendArgument(std::string& line, const Printable& argument) {
    const Value* data = argument.data();
    const bool isDocument = data && (data->isObject() || data->isList());
    line += ' ';
    line += isDocument ? safeJson(*data, Secrets::hideField) : withoutSecrets(argument.text());
}

bool saysNothing(Printables arguments) {
    const std::string first = arguments.empty() ? "" : joined(arguments.first(1));
    return first.empty() || first == "null";
}

void writeLine(Logger& logger, Log::Level level, Printables arguments) {
    if (level == Log::Level::Plain && saysNothing(arguments))
        return;
    std::string line = fixed(static_cast<double>(nowMs()) / 1000, 3) + PREFIXES[static_cast<size_t>(level)];
    for (const Printable& argument : arguments)
        appendArgument(line, argument);
    logger.write(Secrets::hideNamed(line)); // as a whole: a name and its value may be two arguments
    for (const Printable& argument : arguments) {
        if (argument.error())
            logger.write(HelpFunctions::getStackTrace(argument.error()));
    }
}

std::string_view firstCharacters(std::string_view text, size_t count) {
    size_t end = 0;
    for (; count > 0 && end < text.size(); --count)
        nextCharacter(text, end);
    return text.substr(0, end);
}

} // namespace

void Log::write(Level level, std::initializer_list<Printable> arguments) {
    writeAll(level, arguments);
}

void Log::writeAll(Level level, Printables arguments) {
    const LogState& state = runState<LogState>();
    if (const Hook& hook = state.hooks[static_cast<size_t>(level)])
        exclusively([hook, arguments] { hook(arguments); });
    withLogger([&](Logger& logger) { writeLine(logger, level, arguments); });
}

std::string Log::optimize(const Value& value) {
    const std::optional<Value> document = value.isText() ? tryParseJson(value.asText()) : value;
    const std::string text = document ? safeJson(*document, replacer) : Secrets::hideInText(value.asText());
    return concat(firstCharacters(text, MAX_OPTIMIZED_CHARACTERS), " ...");
}

Value Log::replacer(const std::string& key, const Value& value) {
    return key == "levels" ? "[LEVELS_INFO]" : Secrets::hideField(key, value);
}

void Log::setHook(Level level, Hook hook) {
    runState<LogState>().hooks[static_cast<size_t>(level)] = std::move(hook);
}

void Log::setEnabled(bool enabled) {
    runState<LogState>().enabled = enabled;
}

bool Log::enabled() {
    return runState<LogState>().enabled;
}

void Log::writeBufferToFile() {
    withLogger([](Logger& logger) { logger.writeBufferToFile(); });
}

LogData Log::getLoggerData() {
    LogData data;
    withLogger([&](Logger& logger) { data = logger.getData(); });
    return data;
}

void Log::sendReport(std::function<void()> callback) {
    runState<LogLoader>().sendReport(std::move(callback));
}

} // namespace game
