/*
 * Drives a run as a series of turns, either in real time from runToEnd() or in simulated time from
 * step(). Within a turn, input comes first if a frame is due, then the reports from the inbox,
 * then the alarms, then the frame itself. An exit asked for in a turn sets _exitRequested, which
 * skips the callbacks still to come, and the application is ended at the turn's close. The run's
 * TimeSource, AlarmQueue and Inbox are shared with the code that sets alarms and posts reports.
 */
#include "engine/time/detail/Loop.h"

#include "engine/base/Log.h"
#include "engine/base/detail/Keeper.h"
#include "engine/input/Input.h"
#include "engine/time/App.h"
#include "engine/time/Config.h"
#include "engine/time/Engine.h"
#include "engine/time/detail/AlarmQueue.h"
#include "engine/time/detail/ExitSignals.h"
#include "engine/time/detail/Inbox.h"
#include "engine/time/detail/Reports.h"
#include "engine/time/detail/TimeSource.h"
#include "engine/tween/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

constexpr double MIN_FRAME_RATE = 1;
constexpr double MAX_FRAME_RATE = 120;
constexpr int MAX_TURNS_AT_ONE_INSTANT = 10000;

template <class Hook, class... Args>
void callHook(const Hook& hook, Args... args) {
    if (hook)
        guarded([&] { hook(args...); });
}

} // namespace

Loop::Loop()
    : _time(runState<TimeSource>()), _alarms(runState<AlarmQueue>()), _inbox(runState<Inbox>()),
      _frameRate(Config().frameRate) {
    // setFrameRate() returns early when the configured rate equals the default, so the first frame
    // must be planned here.
    planNextFrame(0);
    setFrameRate(config().frameRate);
}

void Loop::runToEnd() {
    const ExitSignals signals;
    while (!_exitRequested) {
        turn();
        if (signals.received())
            requestExit();
        // The next planned frame bounds the sleep, and a new report cuts it short. If something is
        // due already the time is 0 or less and wait() returns at once. A signal that comes during
        // the sleep is noticed after the next turn.
        if (!_exitRequested)
            _inbox.wait(nextDueMs() - _time.now());
    }
}

bool Loop::step(double ms, const std::function<bool()>& condition) {
    if (!simulated())
        throw Error("step needs simulated time");
    if (_inTurn)
        throw Error("step inside a callback");
    if (!(ms >= 0)) {
        logWarning("step: the time is negative or not a number");
        return false;
    }
    const double endMs = _time.now() + ms;
    int turnsAtInstant = 0;
    for (;;) {
        if (condition && condition())
            return true;
        if (_exitRequested)
            return false;
        const double dueMs = nextDueMs();
        // INSTANT_MS absorbs rounding, so that something due exactly at the end still gets its
        // turn.
        if (dueMs > endMs + INSTANT_MS)
            break;
        // Counts the turns that leave the time where it is. A callback that sets a 0 ms alarm each
        // time adds one per turn, and the 10001st at one instant throws; any real advance starts
        // again at 1.
        turnsAtInstant = dueMs > _time.now() + INSTANT_MS ? 1 : turnsAtInstant + 1;
        if (turnsAtInstant > MAX_TURNS_AT_ONE_INSTANT)
            throw Error("endless zero-delay chain");
        _time.moveTo(dueMs);
        turn();
    }
    _time.moveTo(endMs);
    Keeper::instance().endTurn(); // what the test itself disposed
    return condition && condition();
}

double Loop::untilFrameMs() const {
    return std::max(0.0, _nextFrameMs - _time.now());
}

double Loop::nextDueMs() const {
    // Waiting reports make a turn due now, whatever the alarms and the frame say.
    return _inbox.hasReports() ? _time.now() : std::min(_alarms.nextDueMs(), _nextFrameMs);
}

void Loop::turn() {
    _inTurn = true;
    const double nowMs = _time.now();
    const bool isFrameDue = _nextFrameMs <= nowMs + INSTANT_MS;
    // Must come before input and reports, so that the alarms these set wait for the next turn.
    _alarms.beginTurn();
    if (_inbox.hasReports())
        _inbox.takeInto(_reports);
    if (isFrameDue)
        hearInput();
    makeReports();
    while (!_exitRequested && _alarms.ringNext(nowMs + INSTANT_MS)) {
    }
    if (isFrameDue && !_exitRequested)
        frame(nowMs);
    if (_exitRequested)
        endApplication();
    Keeper::instance().endTurn();
    _inTurn = false;
}

/// First of all, because it was meant for what the last frame shows. After one that took long, a lock against a second
/// tap would otherwise be over before that is heard.
void Loop::hearInput() {
    callHook(hooks.pumpEvents);
    if (Input* queue = runStateIfMade<Input>(); queue && !_exitRequested)
        queue->deliverFrame();
}

void Loop::makeReports() {
    for (const auto& report : _reports)
        if (!_exitRequested)
            guarded(report);
    _reports.clear();
}

void Loop::frame(double nowMs) {
    ++_frameCount;
    // Planned before any listener runs, so a listener that calls setFrameRate() has the last word
    // on the next frame.
    planNextFrame(nowMs);
    // Taken before the application's own event, so that display listeners added by its handlers
    // wait for the next frame.
    const Token newestListener = Dispatcher::newestToken();
    app().emit(App::FRAME);
    if (engine().running() && !_exitRequested)
        engineFrame(nowMs, newestListener);
    callHook(hooks.draw);
}

void Loop::engineFrame(double nowMs, Token newestListener) {
    engine().fixFrameTime(nowMs);
    const double seconds = engine().frameTime();
    callHook(hooks.displayFrame, seconds, newestListener);
    scheduler().advance(seconds);
    callHook(hooks.advanceSkeletons, seconds);
}

/// The first frame on the grid after the present: those that were missed are dropped.
void Loop::planNextFrame(double nowMs) {
    // At 50 frames a second from origin 0, the present 130 gives floor(6.5) = 6 and the next frame
    // at 7 * 20 = 140. INSTANT_MS counts a frame reached a hair early as passed, which keeps it
    // from being planned twice.
    const double framesPassed = std::floor((nowMs + INSTANT_MS - _frameOriginMs) * _frameRate / 1000);
    _nextFrameMs = _frameOriginMs + (framesPassed + 1) * 1000 / _frameRate;
}

void Loop::setFrameRate(double rate) {
    if (!(rate >= MIN_FRAME_RATE && rate <= MAX_FRAME_RATE))
        return logWarning("The frame rate must lie between 1 and 120");
    if (rate == _frameRate)
        return;
    _frameRate = rate;
    // The grid starts anew at the present, so the next frame comes one whole new period from now.
    _frameOriginMs = _time.now();
    planNextFrame(_frameOriginMs);
}

void Loop::requestExit() {
    // Inside a turn the flag is enough, because turn() ends the application itself once the
    // running callback has returned.
    if (std::exchange(_exitRequested, true) || _inTurn)
        return;
    // Outside a turn there is no handler to wait for.
    _inTurn = true;
    endApplication();
    _inTurn = false;
}

void Loop::endAtOnce() {
    // When an exit was requested before, only the winding down is left to do here, without raising
    // the event.
    if (std::exchange(_exitRequested, true))
        windDown();
    else
        endApplication();
}

void Loop::endApplication() {
    app().setBackground(true);
    app().emit(App::EXITING);
    windDown();
}

void Loop::windDown() {
    finishWorkers();
    // The list is emptied before its hooks run, so that the later windDown() from the Run's
    // destructor does not call them twice.
    callAll(std::exchange(atRunEnd, {}));
}

void Loop::callAll(const HookList& hooks) {
    // Goes over a copy, since a hook may add to the list and so move its entries.
    for (const auto& hook : HookList(hooks))
        guarded(hook);
}

} // namespace eng
