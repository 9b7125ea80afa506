#pragma once

#include "engine/tween/DelayedCall.h"
#include "match3/specials/supers/TaskSuperAim.h"
#include "match3/specials/supers/blue/BlueSelect.h"

#include <vector>

namespace game {

struct SuperElementEvent;

/// The blue super: the player picks three cells, and a meteor falls on each. In the winner bonus chance picks them.
/// Where fewer can be picked it goes on with those.
class TaskSuperFruitBlue : public TaskSuperAim {
public:
    static constexpr int COUNT = 3;
    static constexpr double ACTIVATE_DELAY = 0.15; ///< seconds from the last pick

    TaskSuperFruitBlue(Slot pos, FruitSuper* super);
    void start() override;
    void stop() override;
    void destroy() override;

private:
    bool canPick(Slot slot) const;
    bool wantsMore() const;
    void onTouchCell(SuperElementEvent& event);
    void pick(Slot slot);
    void pickAtRandom();
    void activateSoon();
    void activate();

    std::vector<Slot> _picked; ///< they outlast a pause
    std::vector<Ref<BlueSelect>> _marks;
    Ref<DelayedCall> _activation;
};

} // namespace game
