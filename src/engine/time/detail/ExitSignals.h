#pragma once

#include <csignal>

namespace eng {

/// While it exists, SIGINT and SIGTERM do not kill the process but are noted, so that the loop can end in order.
class ExitSignals {
public:
    ExitSignals();
    ExitSignals(const ExitSignals&) = delete;
    ExitSignals& operator=(const ExitSignals&) = delete;
    ~ExitSignals();

    bool received() const;

private:
    struct sigaction _oldInterrupt {};
    struct sigaction _oldTerminate {};
};

} // namespace eng
