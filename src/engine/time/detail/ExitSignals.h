#pragma once

#include <array>
#include <csignal>

namespace eng {

/// While it exists, the signals that ask a process to end are only noted, so that the loop can end in order; and
/// writing to a pipe or a display that has gone merely fails.
class ExitSignals {
public:
    ExitSignals();
    ExitSignals(const ExitSignals&) = delete;
    ExitSignals& operator=(const ExitSignals&) = delete;
    ~ExitSignals();

    bool received() const;

private:
    static constexpr std::array SIGNALS = {SIGINT, SIGTERM, SIGHUP, SIGPIPE};

    std::array<struct sigaction, SIGNALS.size()> _before{};
};

} // namespace eng
