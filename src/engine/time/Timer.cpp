/*
 * Counts the rings of its alarm and turns them into events. Starting, stopping and ringing end in
 * updateHold(), which decides anew whether the timer keeps itself alive.
 */
#include "engine/time/Timer.h"

#include "engine/base/Log.h"

#include <cmath>

namespace eng {
namespace {

constexpr double SHORTEST_PERIOD_MS = 1;

} // namespace

Timer::Timer(double delayMs, int times) : _delayMs(delayMs), _times(times) {}

void Timer::dispose() {
    stop();
    Dispatcher::dispose();
}

void Timer::start() {
    if (running())
        return;
    if (finished())
        _count = 0;
    wind();
    updateHold();
}

void Timer::stop() {
    clearAlarm();
    updateHold();
}

void Timer::reset() {
    stop();
    _count = 0;
}

void Timer::setDelay(double delayMs) {
    if (std::isnan(delayMs))
        return logWarning("Timer: the delay is not a number");
    _delayMs = delayMs;
    if (running())
        wind();
}

void Timer::ring() {
    // A listener may drop the last other reference, so this one lasts until the method ends.
    const Ref<Timer> self = this;
    ++_count;
    // Decided and wound before the events, so that a listener can still stop the timer or change
    // its delay.
    const bool last = finished();
    if (!last)
        wind();
    emit(TIMER);
    if (last)
        emit(TIMER_COMPLETE);
    updateHold();
}

void Timer::wind() {
    // A repeating timer with a delay of 0 would come due again at the same instant, so only a
    // single tick may be shorter than 1 ms.
    setAlarm(_times == 1 ? _delayMs : std::fmax(_delayMs, SHORTEST_PERIOD_MS));
}

void Timer::updateHold() {
    holdSelf(running() && (has(TIMER) || has(TIMER_COMPLETE)));
}

} // namespace eng
