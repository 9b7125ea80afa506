/*
 * Replaces the handlers of the listed signals while the object lives and puts the old ones back
 * afterwards. The handler does no more than set an atomic flag, which the loop polls.
 */
#include "engine/time/detail/ExitSignals.h"

#include <atomic>

namespace eng {
namespace {

std::atomic<bool> signalled = false;

} // namespace

ExitSignals::ExitSignals() {
    signalled = false;
    struct sigaction action {};
    action.sa_handler = [](int signal) {
        // Catching SIGPIPE is enough to keep the process alive; the write then fails with EPIPE,
        // and no exit is noted.
        if (signal != SIGPIPE)
            signalled = true;
    };
    action.sa_flags = SA_RESTART;
    for (size_t index = 0; index < SIGNALS.size(); ++index) {
        sigaction(SIGNALS[index], nullptr, &_before[index]);
        // A process under nohup starts with SIGHUP ignored, and replacing that would let a closing
        // terminal end the run.
        const bool underNohup = SIGNALS[index] == SIGHUP && _before[index].sa_handler == SIG_IGN;
        if (!underNohup)
            sigaction(SIGNALS[index], &action, nullptr);
    }
}

ExitSignals::~ExitSignals() {
    for (size_t index = 0; index < SIGNALS.size(); ++index)
        sigaction(SIGNALS[index], &_before[index], nullptr);
}

bool ExitSignals::received() const {
    return signalled;
}

} // namespace eng
