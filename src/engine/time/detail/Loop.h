#pragma once

#include "engine/base/RunState.h"
#include "engine/time/detail/Hooks.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace eng {

class AlarmQueue;
class Inbox;
class TimeSource;

/// Repeats turns: when a frame is due, its input; reports of outside work; timers; that frame; the freeing of objects.
class Loop {
public:
    using HookList = std::vector<std::function<void()>>;

    Loop();

    /// Real time: turns and sleeps until the application has ended.
    void runToEnd();
    /// Simulated time: true when the condition, which may be none, ended it early.
    bool step(double ms, const std::function<bool()>& condition);
    /// To the moment of the next frame.
    double untilFrameMs() const;

    // The end.
    void requestExit();
    bool exiting() const { return _exitRequested; }
    /// From wherever the turn stands, for a process that cannot return to it.
    void endAtOnce();
    /// The last work of a run, also of one whose application was never told to exit.
    void windDown();

    // Frames.
    double frameRate() const { return _frameRate; }
    void setFrameRate(double rate);
    std::int64_t frameCount() const { return _frameCount; }

    static void callAll(const HookList& hooks);

    FrameHooks hooks;
    HookList afterDeactivate;
    HookList atRunEnd;

private:
    void turn();
    void hearInput();
    void makeReports();
    void frame(double nowMs);
    void engineFrame(double nowMs, Token newestListener);
    void planNextFrame(double nowMs);
    void endApplication();
    double nextDueMs() const;

    TimeSource& _time;
    AlarmQueue& _alarms;
    Inbox& _inbox;
    std::vector<std::function<void()>> _reports; ///< of this turn

    double _frameRate;
    double _frameOriginMs = 0; ///< frames are counted from here, so that no error adds up
    double _nextFrameMs = 0;
    std::int64_t _frameCount = 0;

    bool _inTurn = false;
    bool _exitRequested = false;
};

inline Loop& loop() {
    return runState<Loop>();
}

} // namespace eng
