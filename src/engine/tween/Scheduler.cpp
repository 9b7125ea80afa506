/*
 * Keeps items in a vector and moves them by index. Each item knows its place, so removal needs no
 * search; it leaves a gap, because shifting entries would upset a walk that is under way. Gaps are
 * closed when no walk runs. Nested schedulers share a pass number, which keeps new items out of
 * the current pass, and a credit, which hands a finished item's overshoot to what its callback
 * adds. The free functions at the end forward to one scheduler of the run.
 */
#include "engine/tween/Scheduler.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/tween/Curves.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

/// What all schedulers share while one of them moves.
struct Motion {
    std::uint64_t pass = 0; ///< counts the passes of the outermost scheduler
    int depth = 0;          ///< 0 between passes
    double credit = 0;      ///< seconds; see Overshoot
};

} // namespace

void SchedulerItem::leaveScheduler() {
    if (_scheduler)
        _scheduler->remove(this);
}

// Negative and NaN seconds become 0. The former credit is put back by the destructor, so these
// objects nest like the callbacks they surround.
Overshoot::Overshoot(double seconds) : _outer(std::exchange(runState<Motion>().credit, std::fmax(seconds, 0))) {}

Overshoot::~Overshoot() {
    runState<Motion>().credit = _outer;
}

Scheduler::~Scheduler() {
    removeAll();
}

void Scheduler::dispose() {
    leaveScheduler();
    removeAll();
    Object::dispose();
}

void Scheduler::addItem(SchedulerItem* item, Object* object) {
    if (!item || liesOn(item))
        return logWarning("Scheduler: cannot add nothing, or a scheduler to itself");
    if (contains(item))
        return;
    item->leaveScheduler();
    // Keeps the vector from growing when items come and go without any advance: with five entries,
    // three gaps are enough to close them. During a walk the call does nothing.
    if (_gaps > _entries.size() / 2)
        closeGaps(); // for one that is not moved at present
    const Motion& motion = runState<Motion>();
    item->_scheduler = this;
    item->_place = _entries.size();
    // Between passes the number is that of the last pass, so the item moves in the very next one;
    // within a pass it has to wait.
    _entries.push_back({item, object, motion.credit, motion.pass});
    item->schedulerChanged();
}

// Follows the carriers upwards from this scheduler. If one of them were added here, advancing
// would call itself without end.
bool Scheduler::liesOn(const SchedulerItem* item) const {
    for (const Scheduler* link = this; link; link = link->_scheduler)
        if (link == item)
            return true;
    return false;
}

void Scheduler::remove(SchedulerItem* item) {
    if (!contains(item))
        return;
    Entry& entry = _entries[item->_place];
    // The entry may hold the last reference while the item is in the middle of its own step, so
    // the object is kept for the turn before the reference goes.
    entry.object->keepForTurn();
    entry.object.reset();
    entry.item = nullptr;
    ++_gaps;
    item->_scheduler = nullptr;
    item->schedulerChanged();
}

void Scheduler::removeAll() {
    // Gaps have no item, and `remove` passes over those.
    for (std::size_t i = 0; i < _entries.size(); ++i)
        remove(_entries[i].item);
    closeGaps();
}

void Scheduler::advance(double seconds) {
    // Written this way round so that NaN is refused as well.
    if (!(seconds >= 0))
        return logWarning("Scheduler: the time is negative or not a number");
    if (_entries.empty())
        return;
    // A callback may drop the last outside reference to this scheduler while it is still walking.
    const Ref<Scheduler> self = this;
    // When a callback calls this, its credit must not reach items that are added by the steps made
    // here.
    const Overshoot none(0);
    const Scheduler* const carrier = _scheduler;
    Motion& motion = runState<Motion>();
    if (motion.depth++ == 0)
        ++motion.pass;
    ++_walks;
    // One that is taken off its carrier stops at once, with all that is on it.
    for (std::size_t i = 0, count = _entries.size(); i < count && _scheduler == carrier; ++i) {
        Entry& entry = _entries[i];
        // The credit counts once: an item added with 0.02 makes a first step of 0.036 when the
        // frame is 0.016. The entry is not touched after the item's step begins, because that step
        // may add items and so reallocate the vector.
        if (entry.item && entry.pass != motion.pass)
            guarded([&] { entry.item->advance(seconds + std::exchange(entry.credit, 0)); });
    }
    --_walks;
    --motion.depth;
    closeGaps();
}

void Scheduler::closeGaps() {
    // A walk counts on its indexes, so only the end of the outermost walk over these entries may
    // close them.
    if (_gaps == 0 || _walks > 0)
        return;
    std::erase_if(_entries, [](const Entry& entry) { return !entry.item; });
    // The places have shifted, and `remove` relies on them.
    for (std::size_t i = 0; i < _entries.size(); ++i)
        _entries[i].item->_place = i;
    _gaps = 0;
}

void Scheduler::removeTweens(const Object* target) {
    if (!target)
        return;
    // Items may leave during this loop, since `remove` marks a gap and erases nothing.
    for (const Entry& entry : _entries)
        if (entry.item)
            entry.item->stopMoving(target);
}

bool Scheduler::hasTweens(const Object* target) const {
    const auto movesTarget = [&](const Entry& entry) { return entry.item && entry.item->moves(target); };
    return target && std::any_of(_entries.begin(), _entries.end(), movesTarget);
}

Ref<Tween> Scheduler::tween(Object* target, double seconds, std::string_view curve) {
    return tween(target, seconds, Tween::Easing(curveNamed(curve)));
}

Ref<Tween> Scheduler::tween(Object* target, double seconds, Tween::Easing curve) {
    auto item = make<Tween>(target, seconds, std::move(curve));
    // From here on the scheduler holds its own reference, so the caller may ignore the returned
    // one.
    add(item);
    return item;
}

Ref<DelayedCall> Scheduler::call(double seconds, std::function<void()> callback, Object* owner) {
    return repeatCall(seconds, std::move(callback), 1, owner);
}

Ref<DelayedCall> Scheduler::repeatCall(double seconds, std::function<void()> callback, int times, Object* owner) {
    auto item = make<DelayedCall>(seconds, std::move(callback), times, owner);
    add(item);
    return item;
}

Scheduler& scheduler() {
    return runState<Scheduler>();
}

Ref<Tween> tween(Object* target, double seconds, std::string_view curve) {
    return scheduler().tween(target, seconds, curve);
}

Ref<Tween> tween(Object* target, double seconds, Tween::Easing curve) {
    return scheduler().tween(target, seconds, std::move(curve));
}

Ref<DelayedCall> call(double seconds, std::function<void()> callback, Object* owner) {
    return scheduler().call(seconds, std::move(callback), owner);
}

Ref<DelayedCall> repeatCall(double seconds, std::function<void()> callback, int times, Object* owner) {
    return scheduler().repeatCall(seconds, std::move(callback), times, owner);
}

} // namespace eng
