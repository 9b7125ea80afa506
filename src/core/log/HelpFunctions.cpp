#include "core/log/HelpFunctions.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/time/Timestamp.h"
#include "engine/base/Error.h"

namespace game {
namespace {

constexpr const char* BANNER = "********************************GlobalErrorHandler********************************";

/// Calls the function with what was thrown, or with none when that is no exception class.
template <class F>
void withError(const std::exception_ptr& thrown, F function) {
    if (!thrown)
        return function(nullptr);
    try {
        std::rethrow_exception(thrown);
    } catch (const std::exception& error) {
        function(&error);
    } catch (...) {
        function(nullptr);
    }
}

} // namespace

void HelpFunctions::globalErrorHandler(Uncaught& event) {
    Log::e(BANNER);
    event.suppress();
    withError(event.thrown, [&](const std::exception* error) {
        const std::string trace = getStackTrace(error);
        const std::string stack = trace.empty() ? "null" : trace;
        const std::string description = error ? concat("errorID=", event.id, ", message=", event.message,
                                                       ", name=", event.name, ", stackTrace=", stack)
                                              : event.message;
        Log::e("GlobalErrorHandler: ", event.id, description, event, stack);
        if (event.id != UNREPORTED_ERROR_ID)
            Autolog::sendLogToServer(concat("exception_", event.id), error);
    });
}

std::string HelpFunctions::getStackTrace(const std::exception* error) {
    const auto* withStack = dynamic_cast<const Error*>(error);
    if (error && !withStack)
        return {};
    std::string stack = withStack ? withStack->stack() : stackTrace();
    if (stack.ends_with('\n'))
        stack.pop_back();
    return stack;
}

std::string HelpFunctions::getSimpleTimeString(int64_t seconds) {
    const std::string minutes = LangManager::get("duration_minute_short", seconds % 3600 / 60);
    if (seconds >= 3600)
        return LangManager::joined(LangManager::get("duration_hour_short", seconds / 3600), minutes);
    return LangManager::joined(minutes, LangManager::get("duration_second_short", seconds % 60));
}

std::string HelpFunctions::getSimpleDateString(int64_t time, bool withMilliseconds) {
    if (withMilliseconds)
        return concat(getSimpleDateString(time / 1000), ".", time % 1000);
    return Timestamp::formatTime(static_cast<double>(time));
}

} // namespace game
