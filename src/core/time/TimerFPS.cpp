#include "core/time/TimerFPS.h"

#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/time/Engine.h"

#include <vector>

namespace game {

/// The one frame listener of all running timers.
class TimerFPS::Driver : public Object {
public:
    void add(TimerFPS* timer) {
        _timers.emplace_back(timer);
        stage().on(Stage::FRAME, this, &Driver::onFrame);
    }

    void remove(TimerFPS* timer) { std::erase(_timers, timer); }

private:
    void onFrame() {
        if (_timers.empty())
            return stage().off(Stage::FRAME, this, &Driver::onFrame);
        const double stepMs = 1000 / engine().frameRate();
        const std::vector<Ref<TimerFPS>> latestFirst(_timers.rbegin(), _timers.rend());
        for (const Ref<TimerFPS>& timer : latestFirst) {
            if (timer->running())
                timer->advance(stepMs);
        }
    }

    std::vector<Ref<TimerFPS>> _timers; ///< in the order of starting
};

void TimerFPS::dispose() {
    const Ref<TimerFPS> self = this;
    stop();
    Dispatcher::dispose();
}

void TimerFPS::start() {
    if (!std::exchange(_running, true))
        runState<Driver>().add(this);
}

void TimerFPS::stop() {
    if (!std::exchange(_running, false))
        return;
    if (Driver* driver = runStateIfMade<Driver>())
        driver->remove(this);
}

void TimerFPS::reset() {
    _elapsedMs = 0;
    _currentCount = 0;
    stop();
}

void TimerFPS::advance(double ms) {
    _elapsedMs += ms;
    if (_elapsedMs < _delayMs)
        return;
    _elapsedMs = 0;
    ++_currentCount;
    emit(TIMER);
    if (_repeatCount != 0 && _currentCount >= _repeatCount) {
        emit(TIMER_COMPLETE);
        stop();
    }
}

} // namespace game
