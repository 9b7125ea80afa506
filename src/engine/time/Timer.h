#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/time/Alarm.h"

namespace eng {

/// Raises "timer" after every delay, and "timerComplete" after the last of `times` (0: endless). A late tick is not
/// made up. While it runs and somebody listens, it lives by itself.
class Timer : public Dispatcher, private Alarm {
public:
    static constexpr std::string_view TIMER = "timer";
    static constexpr std::string_view TIMER_COMPLETE = "timerComplete";

    explicit Timer(double delayMs, int times = 0);
    void dispose() override;

    /// Always runs a whole delay; does nothing while running. A finished timer counts from 0 again.
    void start();
    void stop();
    /// Stops, and sets the count to 0.
    void reset();
    bool running() const { return alarmSet(); }
    int count() const { return _count; }

    double delay() const { return _delayMs; }
    /// While running, this starts a whole new delay.
    void setDelay(double delayMs);
    int times() const { return _times; }
    void setTimes(int times) { _times = times; }

private:
    void ring() override;
    void listenerAdded(std::string_view, Token) override { updateHold(); }
    void listenerRemoved(std::string_view, Token) override { updateHold(); }
    void wind();
    void updateHold();
    bool finished() const { return _times > 0 && _count >= _times; }

    double _delayMs;
    int _times;
    int _count = 0;
};

} // namespace eng
