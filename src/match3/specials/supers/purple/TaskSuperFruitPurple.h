#pragma once

#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/play/TaskDelay.h"

namespace game {

/// The violet super strikes every piece of one colour. All that removals are aimed at in one wave act as one effect,
/// each with a colour of its own. The task finishes at once; a guard holds the turn while its comets fly.
class TaskSuperFruitPurple : public TaskExplosion {
public:
    static constexpr double BASE_DELAY_MS = 10000;       ///< the longest that the guard waits
    static constexpr double THROW_COMET_INTERVAL = 0.05; ///< seconds
    static constexpr double END_DELAY_MS = 0;
    static constexpr double SHAKE_POWER = 1;

    using TaskExplosion::TaskExplosion;

    /// Has a violet super take part in the next violet effect of this level.
    static void agregate(Fruit* super);
    void onTargeted() override { agregate(exploder()); }

protected:
    void addTasks() override;
    void startAnim() override;

private:
    void strike();
    std::vector<Fruit*> chooseTargets();
    int chooseColor();
    std::vector<int> candidateColors() const;
    void throwComet(Fruit* target);
    void onCometEnd(Fruit& target);
    void remove(Fruit& target);
    void close();

    std::vector<Fruit*> _group;
    std::vector<int> _colors; ///< chosen so far
    bool _upgrade = false;    ///< the targets gain a gradation before they go
    int _cometsInFlight = 0;
    Ref<TaskDelay> _guard;
};

} // namespace game
