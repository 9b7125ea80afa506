#include "app/update/ReachabilityMonitor.h"

#include "app/update/StoredPacks.h"
#include "core/log/Log.h"
#include "engine/time/Clock.h"
#include "state/ServerSettings.h"

namespace game {

ReachabilityMonitor::~ReachabilityMonitor() {
    if (_request)
        _request->close();
}

void ReachabilityMonitor::check(double timeMs) {
    stop();
    if (nowMs() >= _nextQuestionMs)
        return ask(timeMs);
    _timer = after(
        static_cast<double>(_nextQuestionMs - nowMs()), [this, timeMs] { ask(timeMs); }, this);
}

void ReachabilityMonitor::stop() {
    cancel(_timer);
    if (const Ref<HttpRequest> request = std::exchange(_request, nullptr))
        request->close();
}

void ReachabilityMonitor::ask(double timeMs) {
    const std::string& host = serverSettings().PING_HOST;
    Log::add(concat(StoredPacks::LOG_CH, "::checkNetwork - Check network status. Ping host: ", host));
    _nextQuestionMs = nowMs() + SHORTEST_PAUSE_MS;
    _reached = false;
    const auto onAnswer = [this](bool reached) {
        _reached = reached;
        emit(reached ? REACHABLE : UNREACHABLE);
    };
    _timer = after(
        timeMs, [this] { emit(TIME_UP); }, this);
    _request = probe(host, IDLE_TIMEOUT_MS, onAnswer, this);
}

} // namespace game
