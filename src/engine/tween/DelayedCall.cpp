/*
 * Adds up scheduler time and runs a callback whenever an interval is full. The time left over goes
 * along as overshoot, for whatever the callback adds to a scheduler. The last of a limited number
 * of firings disposes the call before its callback runs.
 */
#include "engine/tween/DelayedCall.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <cmath>

namespace eng {

DelayedCall::DelayedCall(double seconds, std::function<void()> callback, int times, Object* owner)
    : _callback(std::move(callback)), _interval(std::fmax(seconds, 0)), _timesLeft(std::max(times, 0)) {
    tieTo(owner);
}

DelayedCall::~DelayedCall() {
    tieTo(nullptr);
}

void DelayedCall::dispose() {
    Object::dispose();
    tieTo(nullptr);
    leaveScheduler();
    std::function<void()>().swap(_callback);
}

void DelayedCall::advance(double seconds) {
    // Without an interval the loop below would not use up any time, so such a call fires once in
    // each step.
    if (_interval <= TIME_EPSILON)
        return fire(0);
    _elapsed += seconds;
    // An interval of 0.1 and a step of 0.25 fire twice, with 0.15 and 0.05 left over. The callback
    // may stop the call, hence the test before each firing.
    while (pending() && _elapsed >= _interval - TIME_EPSILON) {
        _elapsed -= _interval;
        fire(_elapsed);
    }
}

void DelayedCall::fire(double overshoot) {
    const Ref<Object> owner = tiedTo();
    // Taken out while it runs, because it may dispose this call.
    std::function<void()> callback = std::exchange(_callback, nullptr);
    if (_timesLeft > 0 && --_timesLeft == 0)
        dispose();
    const Overshoot credit(overshoot);
    if (callback)
        guarded(callback);
    if (!disposed())
        _callback = std::move(callback);
}

} // namespace eng
