#pragma once

#include "engine/display/Sprite.h"
#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/play/OnItsWay.h"

namespace game {

/// The beige super removes nothing: it credits a share of all that the goals need. A ball carries it to the progress
/// bar, or one ball to each of the boss's weapons and from there to the boss. The turn does not wait for the balls.
class TaskSuperBiege : public TaskExplosion {
public:
    static constexpr double BONUS_SHARE = 0.3;

protected:
    void startAnim() override;

private:
    /// Points are in board pixels.
    void shoot(Point from, Point to, double seconds, std::function<void()> onArrived);
    void shootAtProgress();
    void shootAtBossItems();
    void burnInItem(int number);
    void throwFiredItemToBoss(Point from);
    void hitBoss(Point at);
    void finishShot();

    Ref<OnItsWay> _blow; ///< at the boss
    bool _bonusGiven = false;
};

} // namespace game
