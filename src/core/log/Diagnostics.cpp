#include "core/log/Diagnostics.h"

#include "core/log/HelpFunctions.h"
#include "core/log/SimpleLogger.h"
#include "engine/base/Log.h"
#include "engine/time/App.h"

namespace game {
namespace {

Log::Level levelOf(LogLevel level) {
    switch (level) {
    case LogLevel::Debug: return Log::Level::Debug;
    case LogLevel::Info: return Log::Level::Info;
    case LogLevel::Warning: return Log::Level::Warning;
    case LogLevel::Error: break;
    }
    return Log::Level::Error;
}

} // namespace

void installDiagnostics() {
    Log::writeBufferToFile(); // begins the files of this run
    SimpleLogger::routeToLog();
    setLogSink([](LogLevel level, std::string_view text) { Log::write(levelOf(level), {"[Engine]", text}); });
    app().onUncaught(HelpFunctions::globalErrorHandler);
}

} // namespace game
