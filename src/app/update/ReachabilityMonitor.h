#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/net/HttpRequest.h"

#include <cstdint>

namespace game {

/// One question to the ping host at a time, each with a time by which it should be answered.
class ReachabilityMonitor : public Dispatcher {
public:
    // At most one of these two for a check.
    static constexpr const char* REACHABLE = "reachable";
    static constexpr const char* UNREACHABLE = "unreachable";
    /// The check's time is over, answered or not.
    static constexpr const char* TIME_UP = "timeUp";

    static constexpr double IDLE_TIMEOUT_MS = 3000;
    /// Between two questions, so that what fails at once is not tried in a tight loop.
    static constexpr int64_t SHORTEST_PAUSE_MS = 1000;

    ~ReachabilityMonitor() override;

    /// Takes the place of the running check.
    void check(double timeMs);
    void stop();
    /// The latest check has been answered.
    bool reached() const { return _reached; }

private:
    void ask(double timeMs);

    Ref<HttpRequest> _request;
    int64_t _nextQuestionMs = 0; ///< not before
    int _timer = 0;
    bool _reached = false;
};

} // namespace game
