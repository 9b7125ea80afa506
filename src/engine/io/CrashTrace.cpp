#include "engine/io/CrashTrace.h"

#include "engine/io/detail/Paths.h"
#include "engine/time/Config.h"

#include <array>
#include <csignal>
#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace eng {
namespace {

struct Crash {
    int signal;
    std::string_view line;
};
constexpr std::array CRASHES = {Crash{SIGSEGV, "[CRASH] SIGSEGV\n"}, Crash{SIGBUS, "[CRASH] SIGBUS\n"},
                                Crash{SIGFPE, "[CRASH] SIGFPE\n"},   Crash{SIGILL, "[CRASH] SIGILL\n"},
                                Crash{SIGTRAP, "[CRASH] SIGTRAP\n"}, Crash{SIGABRT, "[CRASH] SIGABRT\n"}};

/// All that the handler needs, made beforehand: it may neither allocate nor ask the run.
struct {
    std::string file;
    const std::string* unwritten;
    std::array<struct sigaction, CRASHES.size()> handlersBefore;
    stack_t stackBefore;
    std::array<char, 1 << 16> stack; ///< its own, as the crash may be that the usual one is full
} watch;

void restoreHandlers() {
    for (size_t index = 0; index < CRASHES.size(); ++index)
        sigaction(CRASHES[index].signal, &watch.handlersBefore[index], nullptr);
}

void onCrash(int signal) {
    restoreHandlers();
    const int file = open(watch.file.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, S_IRUSR | S_IWUSR);
    const auto add = [file](std::string_view text) { return write(file, text.data(), text.size()); };
    add(*watch.unwritten);
    for (const Crash& crash : CRASHES)
        if (crash.signal == signal)
            add(crash.line);
    std::array<void*, 64> calls;
    backtrace_symbols_fd(calls.data(), backtrace(calls.data(), static_cast<int>(calls.size())), file);
    raise(signal);
}

} // namespace

CrashTrace::CrashTrace(std::string_view path, const std::string& unwritten) {
    const std::optional<std::string> place = placeToWrite(path, Root::Storage);
    if (simulated() || !place)
        return;
    _watching = true;
    watch.file = *place;
    watch.unwritten = &unwritten;
    void* call;
    backtrace(&call, 1); // its first use loads a library

    const stack_t stack = {.ss_sp = watch.stack.data(), .ss_size = watch.stack.size()};
    sigaltstack(&stack, &watch.stackBefore);
    struct sigaction action {};
    action.sa_handler = onCrash;
    action.sa_flags = SA_ONSTACK;
    for (size_t index = 0; index < CRASHES.size(); ++index)
        sigaction(CRASHES[index].signal, &action, &watch.handlersBefore[index]);
}

CrashTrace::~CrashTrace() {
    if (!_watching)
        return;
    restoreHandlers();
    sigaltstack(&watch.stackBefore, nullptr);
}

} // namespace eng
