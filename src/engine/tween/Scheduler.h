#pragma once

#include "engine/tween/DelayedCall.h"
#include "engine/tween/Tween.h"

#include <cstdint>
#include <vector>

namespace eng {

/// Moves tweens, delayed calls, clips, emitters and other schedulers, in the order of adding, and holds them meanwhile.
/// An item added during a pass moves in the next; one removed during it moves no more.
class Scheduler : public Object, public SchedulerItem {
public:
    Scheduler() = default;
    ~Scheduler() override;
    void dispose() override;

    /// Takes a pointer or a Ref. The item leaves the scheduler that it was on; adding twice counts once.
    template <class Item>
    void add(const Item& item) {
        addItem(item, item);
    }
    void remove(SchedulerItem* item);
    void removeAll();
    bool contains(const SchedulerItem* item) const { return item && item->_scheduler == this; }
    void advance(double seconds) override;

    // These look into the schedulers on this one, too.
    void removeTweens(const Object* target);
    bool hasTweens(const Object* target) const;

    // Making an item that is on this scheduler already. The target may be none.
    Ref<Tween> tween(Object* target, double seconds, std::string_view curve = "linear");
    Ref<Tween> tween(Object* target, double seconds, Tween::Easing curve);
    /// 0 seconds mean the next frame.
    Ref<DelayedCall> call(double seconds, std::function<void()> callback, Object* owner = nullptr);
    /// 0 times means endless.
    Ref<DelayedCall> repeatCall(double seconds, std::function<void()> callback, int times = 0, Object* owner = nullptr);

private:
    struct Entry {
        SchedulerItem* item; ///< none: a gap, closed after the pass
        Ref<Object> object;
        double credit;      ///< seconds added to its first step
        std::uint64_t pass; ///< in which it was added
    };

    bool moves(const Object* target) const override { return hasTweens(target); }
    void stopMoving(const Object* target) override { removeTweens(target); }
    void addItem(SchedulerItem* item, Object* object);
    bool liesOn(const SchedulerItem* item) const;
    void closeGaps();

    std::vector<Entry> _entries;
    std::size_t _gaps = 0;
    int _walks = 0; ///< running over the entries now
};

/// The main one, moved by the frame time while the engine runs.
Scheduler& scheduler();

// The same as on the main scheduler.
Ref<Tween> tween(Object* target, double seconds, std::string_view curve = "linear");
Ref<Tween> tween(Object* target, double seconds, Tween::Easing curve);
Ref<DelayedCall> call(double seconds, std::function<void()> callback, Object* owner = nullptr);
Ref<DelayedCall> repeatCall(double seconds, std::function<void()> callback, int times = 0, Object* owner = nullptr);

} // namespace eng
