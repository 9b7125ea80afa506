#include "core/net/Deadline.h"

#include "core/log/Log.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {
void Deadline::set(double ms, std::string error) {
    if (!_onExpired)
        return;
    stop();
    _error = std::move(error);
    _delayMs = std::max(ms, 0.0);
    if (ms >= 0)
        start();
    else
        _paused = false;
}

void Deadline::pause() {
    _paused = _timer != 0;
    stop();
}

void Deadline::resume() {
    if (_paused)
        start();
}

void Deadline::end() {
    stop();
    _onExpired = nullptr;
    _checkRestart = nullptr;
}

void Deadline::setCheckRestart(std::function<bool()> check) {
    if (_onExpired)
        _checkRestart = std::move(check);
}

void Deadline::start() {
    // No owner: whoever waits on the promise must hear of the time-out even when its giver has forgotten it.
    if (_onExpired && _timer == 0)
        _timer = after(_delayMs, [self = Ref<Deadline>(this)] { self->expire(); });
}

void Deadline::stop() {
    cancel(std::exchange(_timer, 0));
}

void Deadline::expire() {
    _timer = 0;
    if (wantsRestart())
        return start();
    const auto onExpired = _onExpired;
    if (!onExpired)
        return;
    Log::i("DeferredTimeout", "Timeout From Call", _origin.stack());
    end();
    onExpired(_error);
}

bool Deadline::wantsRestart() {
    // A copy, because the check may settle the promise and so drop itself.
    const auto check = _checkRestart;
    try {
        return check && check();
    } catch (const std::exception& error) {
        Log::e("DeferredTimeout", "Error Perform Timeout Check Function", error);
        return false;
    }
}

} // namespace game
