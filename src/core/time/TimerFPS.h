#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <string_view>

namespace game {

/// Takes its time from the frames that were drawn, not from the clock, so a player never loses time that was not
/// shown: none passes in the background, and less than a second a second on a machine that stutters.
///
/// What a frame adds beyond the delay is dropped. Sixty steps of 1000 / 60 ms stay just under 1000, so at 60 frames
/// a second, a second lasts 61 frames.
class TimerFPS : public Dispatcher {
public:
    static constexpr std::string_view TIMER = "timer";
    static constexpr std::string_view TIMER_COMPLETE = "timerComplete";

    /// A repeat count of 0 means endless.
    explicit TimerFPS(double delayMs, int repeatCount = 0) : _delayMs(delayMs), _repeatCount(repeatCount) {}
    void dispose() override;

    // A running timer lives by itself. Stopping keeps the elapsed time and the count; a reset clears them.
    void start();
    void stop();
    void reset();
    bool running() const { return _running; }

    int currentCount() const { return _currentCount; } ///< nothing here calls it
    double delay() const { return _delayMs; }
    void setDelay(double delayMs) { _delayMs = delayMs; } ///< nothing here calls it
    int repeatCount() const { return _repeatCount; }
    void setRepeatCount(int count) { _repeatCount = count; } ///< nothing here calls it

private:
    class Driver;

    void advance(double ms);

    double _delayMs;
    int _repeatCount;
    double _elapsedMs = 0;
    int _currentCount = 0;
    bool _running = false;
};

} // namespace game
