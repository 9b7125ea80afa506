#pragma once

#include <cstddef>

namespace eng {

class Object;
class Scheduler;

/// Seconds: a time this near to an end counts as the end.
inline constexpr double TIME_EPSILON = 1e-6;

/// What a Scheduler can move. A class derives from this beside its Object base. It is on one scheduler at a time.
class SchedulerItem {
public:
    virtual void advance(double seconds) = 0;

    /// None while it is on no scheduler.
    Scheduler* currentScheduler() const { return _scheduler; }
    /// Harmless when it is on none. The item lives at least to the end of the turn.
    void leaveScheduler();

protected:
    ~SchedulerItem() = default;

    /// Told when it came onto a scheduler, or left it.
    virtual void schedulerChanged() {}

private:
    friend class Scheduler;

    // The two searches of a scheduler for tweens.
    virtual bool moves(const Object* /*target*/) const { return false; }
    virtual void stopMoving(const Object* /*target*/) {}

    Scheduler* _scheduler = nullptr;
    std::size_t _place = 0;
};

/// Put one around the callback at an item's end: what is added to a scheduler meanwhile is credited with the time by
/// which the item overshot that end, so that chains lose no time.
class Overshoot {
public:
    explicit Overshoot(double seconds);
    Overshoot(const Overshoot&) = delete;
    Overshoot& operator=(const Overshoot&) = delete;
    ~Overshoot();

private:
    double _outer;
};

} // namespace eng
