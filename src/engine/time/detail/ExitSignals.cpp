#include "engine/time/detail/ExitSignals.h"

#include <atomic>

namespace eng {
namespace {

std::atomic<bool> signalled = false;

} // namespace

ExitSignals::ExitSignals() {
    signalled = false;
    struct sigaction action {};
    action.sa_handler = [](int) { signalled = true; };
    action.sa_flags = SA_RESTART;
    sigaction(SIGINT, &action, &_oldInterrupt);
    sigaction(SIGTERM, &action, &_oldTerminate);
}

ExitSignals::~ExitSignals() {
    sigaction(SIGINT, &_oldInterrupt, nullptr);
    sigaction(SIGTERM, &_oldTerminate, nullptr);
}

bool ExitSignals::received() const {
    return signalled;
}

} // namespace eng
