#pragma once

#include "match3/play/Task.h"

#include <vector>

namespace game {

class Fruit;
struct FieldEvent;

/// The player's turn. It judges the swap that is asked for and queues
/// what carries it out; meanwhile it keeps the board alive with idle animations and, after a while, a hint.
class TaskWait : public TaskPermanent {
public:
    void start() override;
    /// Also when a booster ends the wait: the level's clock starts.
    void finish() override;
    void stop() override;
    Role role() const override { return Role::PlayerWait; }

private:
    bool hasNothingToWaitFor() const;
    void beginWaiting();
    void onSwap(FieldEvent& request);
    bool isAllowed(const Fruit* first, const Fruit* second) const;
    void queueSwap(Fruit* first, Fruit* second);

    void every(double ms, void (TaskWait::*pass)());
    void playIdle();
    void playHint();
    void animateBeehives();

    Ref<Object> _waiting; ///< owns the timers of the present wait
    std::vector<Fruit*> _hinted;
    std::vector<Fruit*> _animatedHives;
};

} // namespace game
