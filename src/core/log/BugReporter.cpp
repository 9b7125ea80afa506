#include "core/log/BugReporter.h"

#include "core/log/TraceLog.h"
#include "engine/base/Dispatcher.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"

namespace game {
namespace {

struct ErrorTarget {
    Weak<Dispatcher> dispatcher;
};

} // namespace

void BugReporter::errorReport(const std::string& message, std::exception_ptr error) {
    TraceLog::error("[ERROR] " + message);
    if (error)
        std::rethrow_exception(error);
    throw Error(message);
}

void BugReporter::uncaughtErrorHandler(Uncaught& event) {
    event.suppress();
    const Ref<Dispatcher> dispatcher = runState<ErrorTarget>().dispatcher;
    if (!dispatcher)
        errorReport("[BugReporter] uncaughtErrorHandler ", event.thrown);
    dispatcher->emit(UNCAUGHT_ERROR, event);
}

void BugReporter::setErrorEventDispatcher(Dispatcher* dispatcher) {
    runState<ErrorTarget>().dispatcher = dispatcher;
}

} // namespace game
