#pragma once

#include "engine/base/Object.h"
#include "engine/base/Tie.h"
#include "engine/tween/SchedulerItem.h"

#include <functional>

namespace eng {

/// A call after some seconds of a scheduler's time, once or repeatedly; see `call` and `repeatCall`.
class DelayedCall : public Object, public SchedulerItem, private Tie {
public:
    /// 0 times means endless.
    DelayedCall(double seconds, std::function<void()> callback, int times, Object* owner);
    ~DelayedCall() override;
    void dispose() override;

    void advance(double seconds) override;
    /// No further call comes.
    void stop() { leaveScheduler(); }
    bool pending() const { return currentScheduler() != nullptr; }

private:
    void ownerGone() override { dispose(); }
    void fire(double overshoot);

    std::function<void()> _callback;
    double _interval;
    double _elapsed = 0;
    int _timesLeft; ///< 0: endless
};

} // namespace eng
