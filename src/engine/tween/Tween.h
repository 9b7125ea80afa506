#pragma once

#include "engine/base/Object.h"
#include "engine/base/Tie.h"
#include "engine/tween/SchedulerItem.h"

#include <functional>
#include <string>
#include <vector>

namespace eng {

/// Moves numbers from what they are when it begins to their end values, along a curve; see `tween`.
///
///     tween(bottle, 0.3, "easeOut")->to("x", 100)->onDone([this] { landed(); })->owner(this);
///
/// 0 seconds mean the next frame. Of several that move one number, the one added last wins while it runs. Disposing the
/// target does not stop it; disposing the owner does, silently. It holds its target only while it runs or waits to, so
/// the target may keep it as a member.
class Tween : public Object, public SchedulerItem, private Tie {
public:
    using Action = std::function<void()>;
    using Easing = std::function<double(double)>;

    Tween(Object* target, double seconds, Easing curve);
    ~Tween() override;
    void dispose() override;

    // What it moves. A name goes through the target's `setProp`; an unknown one is logged and left out.
    Tween* to(std::string_view name, double end);
    Tween* to(std::function<double()> getter, std::function<void(double)> setter, double end);

    // When.
    Tween* delay(double seconds);
    /// One-way runs in all; 0 is endless.
    Tween* repeat(int runs);
    /// Every second run goes back.
    Tween* reverse(bool reverse = true);
    /// The other waits off its scheduler until this one is done.
    Tween* next(Tween* other);
    Tween* via(Scheduler* scheduler);

    // Who hears of it.
    Tween* onStart(Action action);
    Tween* onUpdate(Action action);
    Tween* onDone(Action action);
    Tween* owner(Object* owner);

    // Steering it.
    void advance(double seconds) override;
    /// No callback; the values stay.
    void stop();
    /// The end values, then `onUpdate` and `onDone`, at once. Nothing once it is done.
    void finish();
    /// From the values found then.
    void restart();

    // How far it is.
    Object* target() const { return _target; }
    bool running() const { return currentScheduler() != nullptr; }
    bool done() const { return _phase == Phase::Done; }
    /// Of the current run, eased.
    double progress() const { return _progress; }
    /// Seconds to its end, with the delay and all runs; for an endless one, to the end of this run.
    double timeLeft() const;

private:
    enum class Phase { Waiting, Moving, Done };
    struct Property {
        std::string name;
        std::function<double()> getter; ///< none for a named one
        std::function<void(double)> setter;
        double start = 0;
        double end = 0;
    };

    void ownerGone() override { dispose(); }
    void schedulerChanged() override;
    bool moves(const Object* target) const override { return target == _target; }
    void stopMoving(const Object* target) override;

    Tween* add(Property property);
    bool begin();
    bool readStart(Property& property) const;
    void show(std::int64_t run, double share);
    void complete(double overshoot);
    void perform(Action& action);
    void holdTarget(bool hold);

    Weak<Object> _target;
    Ref<Object> _heldTarget;
    Weak<Scheduler> _home; ///< where it goes when it starts again
    Ref<Tween> _next;
    std::vector<Property> _properties;
    Easing _curve;
    Action _onStart;
    Action _onUpdate;
    Action _onDone;

    double _duration;
    double _delay = 0;
    double _elapsed = 0; ///< with the delay
    double _progress = 0;
    int _runs = 1;
    int _interruptions = 0; ///< lets a step see that its callback stopped, finished or restarted the tween
    Phase _phase = Phase::Waiting;
    bool _reverse = false;
    bool _stopped = false; ///< so that one that waits behind another stays off
    bool _holding = false;
};

} // namespace eng
