/*
 * Moves numbers, either named properties of a target or values behind a getter and setter, from
 * where they stand at the start to given ends. Steps add to an elapsed time, from which the
 * current run and the share of it for the curve are worked out. Callbacks may stop, restart or
 * move the tween at nearly any point. Whatever does so raises an interruption count, and code that
 * has called out compares the count with its earlier value before it goes on. A tween chained
 * behind another waits off the schedulers and is restarted when that one completes.
 */
#include "engine/tween/Tween.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/formats/Value.h"
#include "engine/tween/Curves.h"
#include "engine/tween/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace eng {

// An empty curve becomes the linear one, and a negative or NaN duration becomes 0.
Tween::Tween(Object* target, double seconds, Easing curve)
    : _target(target), _curve(curve ? std::move(curve) : curveNamed("linear")), _duration(std::fmax(seconds, 0)) {
    if (std::isnan(seconds))
        logWarning("Tween: the duration is not a number");
}

Tween::~Tween() {
    tieTo(nullptr);
}

void Tween::dispose() {
    Object::dispose();
    tieTo(nullptr);
    stop();
    next(nullptr);
    // Closures can hold references, even to this tween, so they are let go here and not only in
    // the destructor.
    for (Action* action : {&_onStart, &_onUpdate, &_onDone})
        Action().swap(*action);
}

Tween* Tween::to(std::string_view name, double end) {
    return add({.name = std::string(name), .end = end});
}

Tween* Tween::to(std::function<double()> getter, std::function<void(double)> setter, double end) {
    return add({.getter = std::move(getter), .setter = std::move(setter), .end = end});
}

Tween* Tween::add(Property property) {
    if (!std::isfinite(property.end))
        logWarning("Tween: the end value of \"" + property.name + "\" is not a number");
    else if (_phase == Phase::Waiting || readStart(property))
        _properties.push_back(std::move(property));
    return this;
}

Tween* Tween::delay(double seconds) {
    _delay = std::fmax(seconds, 0);
    return this;
}

Tween* Tween::repeat(int runs) {
    _runs = std::max(runs, 0);
    return this;
}

Tween* Tween::reverse(bool reverse) {
    _reverse = reverse;
    return this;
}

Tween* Tween::next(Tween* other) {
    // The former follower loses the hold that came through this tween, but keeps its own if it is
    // running.
    if (const Ref<Tween> former = std::exchange(_next, other))
        former->holdTarget(false);
    // A tween may follow itself, which makes a loop; it must then stay on its scheduler.
    if (other && other != this) {
        other->leaveScheduler();
        other->holdTarget(_holding);
    }
    return this;
}

Tween* Tween::via(Scheduler* scheduler) {
    if (!scheduler) {
        logWarning("Tween: there is no such scheduler");
        return this;
    }
    // Also remembered while the tween is not running, because `restart` adds it there.
    _home = scheduler;
    if (running())
        scheduler->add(this);
    return this;
}

Tween* Tween::onStart(Action action) {
    _onStart = std::move(action);
    return this;
}

Tween* Tween::onUpdate(Action action) {
    _onUpdate = std::move(action);
    return this;
}

Tween* Tween::onDone(Action action) {
    _onDone = std::move(action);
    return this;
}

Tween* Tween::owner(Object* owner) {
    tieTo(owner);
    return this;
}

void Tween::advance(double seconds) {
    if (done())
        return leaveScheduler();
    _elapsed += seconds;
    const double moved = _elapsed - _delay;
    if (moved < -TIME_EPSILON)
        return;
    // Held so that the owner outlives the callbacks of this step.
    const Ref<Object> owner = tiedTo();
    if (_phase == Phase::Waiting && !begin())
        return;

    const double total = _duration * _runs;
    // With a delay of 0.5 and one run of 1 second, an elapsed time of 1.52 passes on 0.02. A tween
    // without any length passes on nothing, or a chain of them would hand the whole step along.
    if (_runs > 0 && moved >= total - TIME_EPSILON)
        return complete(total + _delay > 0 ? moved - total : 0);
    // Too short to divide by, so each step shows the end of a run.
    if (_duration <= TIME_EPSILON)
        return show(0, 1);
    // The instant between two runs is the end of the first.
    const double run = std::fmax(std::ceil((moved - TIME_EPSILON) / _duration) - 1, 0);
    // With runs of 2 seconds, 4 seconds moved are the end of run 1, a share of 1; 5 seconds are
    // run 2 with a share of 0.5.
    const double inRun = std::fmax(moved - run * _duration, 0);
    show(static_cast<std::int64_t>(run), inRun >= _duration - TIME_EPSILON ? 1 : inRun / _duration);
}

void Tween::stop() {
    // This mark keeps a tween that precedes this one from starting it. Coming onto a scheduler
    // clears it, and the elapsed time is kept, so the tween then goes on from where it stood.
    _stopped = true;
    ++_interruptions;
    leaveScheduler();
}

void Tween::finish() {
    if (done() || disposed())
        return;
    const Ref<Tween> self = this;
    const Ref<Object> owner = tiedTo();
    ++_interruptions;
    if (_phase == Phase::Waiting && !begin())
        return;
    // An endless tween is finished as if it had one run.
    _elapsed = _delay + _duration * std::max(_runs, 1);
    complete(0);
}

void Tween::restart() {
    if (disposed())
        return;
    // Stopping first raises the interruption count, so a step that is under way gives up instead
    // of writing over the fresh state.
    stop();
    _phase = Phase::Waiting;
    _elapsed = 0;
    _progress = 0;
    if (_home)
        _home->add(this);
}

double Tween::timeLeft() const {
    if (done())
        return 0;
    const double moved = _elapsed - _delay;
    // The rest of the current run: with runs of 2 seconds, 5 seconds moved leave 1. Before the
    // start, `moved` is negative, so the remaining delay is counted in below.
    if (_runs == 0 && moved > 0)
        return _duration > 0 ? _duration - std::fmod(moved, _duration) : 0;
    return std::fmax(_duration * std::max(_runs, 1) - moved, 0);
}

void Tween::schedulerChanged() {
    // Leaving and joining both count, so a move to another scheduler also ends the step that
    // caused it.
    ++_interruptions;
    if (running()) {
        _home = currentScheduler();
        _stopped = false;
    }
    holdTarget(running());
}

void Tween::stopMoving(const Object* target) {
    if (moves(target))
        stop();
}

/// False when `onStart` interrupted the tween.
bool Tween::begin() {
    const int interruptions = _interruptions;
    const auto readStarts = [this] {
        // The list is taken out first: if a read throws, it stays empty, and nothing moves from a
        // start that was not read.
        std::vector<Property> wished = std::exchange(_properties, {});
        std::erase_if(wished, [this](Property& property) { return !readStart(property); });
        _properties = std::move(wished);
    };
    perform(_onStart);
    // The phase is left alone here, since `onStart` may have restarted or finished the tween.
    if (interruptions != _interruptions)
        return false;
    _phase = Phase::Moving;
    guarded(readStarts);
    return true;
}

bool Tween::readStart(Property& property) const {
    if (property.getter && property.setter) {
        property.start = property.getter();
        return true;
    }
    const Value start = _target ? _target->getProp(property.name) : Value();
    if (start.isUndefined()) {
        logWarning("Tween: the target has no property \"" + property.name + "\"");
        return false;
    }
    property.start = start.toNumber();
    return true;
}

void Tween::show(std::int64_t run, double share) {
    const int interruptions = _interruptions;
    guarded([&] {
        // Runs count from 0, so the odd ones go back. Two reversed runs end with run 1 at share 1,
        // which becomes 0: the start again.
        const bool back = _reverse && run % 2 == 1;
        _progress = _curve(back ? 1 - share : share);
        // Tested before each property, because a setter may stop or restart the tween.
        for (std::size_t i = 0; i < _properties.size() && interruptions == _interruptions; ++i) {
            const Property& property = _properties[i];
            // At full progress the end is used itself, as the sum could miss it by a rounding
            // error.
            const double value =
                _progress == 1 ? property.end : property.start + (property.end - property.start) * _progress;
            if (property.setter)
                property.setter(value);
            else if (_target)
                _target->setProp(property.name, value);
        }
    });
    if (interruptions == _interruptions)
        perform(_onUpdate);
}

void Tween::complete(double overshoot) {
    const Overshoot credit(overshoot);
    const int interruptions = _interruptions;
    // Set before the callbacks, so that a restart from one of them is not overwritten.
    _phase = Phase::Done;
    show(std::max(_runs - 1, 0), 1);
    if (interruptions != _interruptions)
        return;
    leaveScheduler();
    perform(_onDone);
    // Leaving the scheduler has raised the count, so the phase tells whether `onDone` restarted
    // the tween. The follower starts while the credit still holds and so gets the overshoot.
    if (done() && _next && !_next->_stopped)
        Ref<Tween>(_next)->restart();
}

/// The action is taken out while it runs, because it may replace itself or dispose the tween.
void Tween::perform(Action& action) {
    if (!action)
        return;
    Action running = std::exchange(action, nullptr);
    guarded(running);
    // Put back for later runs, unless the action set a new one or disposed the tween.
    if (!action && !disposed())
        action = std::move(running);
}

/// The tweens that wait behind this one hold their targets as long as it does.
void Tween::holdTarget(bool hold) {
    hold = hold || running();
    // Stopping when nothing changes also ends the recursion in a ring of chained tweens.
    if (std::exchange(_holding, hold) == hold)
        return;
    // The reference dropped below may be the last one, so the target is kept to the end of the
    // turn.
    if (_heldTarget)
        _heldTarget->keepForTurn();
    _heldTarget = hold ? _target.get() : nullptr;
    if (_next)
        _next->holdTarget(hold);
}

} // namespace eng
