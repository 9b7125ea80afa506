#pragma once

#include "engine/display/Sprite.h"
#include "rules/Slot.h"
#include "ui/animation/IAnimation.h"

#include <vector>

namespace game {

class Fruit;

/// The red super, rule and look: it fires droplets at pieces that no goal counts, and each turns its piece into a plain
/// one of the goal colour that the player has collected least. It starts when it is added to the board's animation
/// layer, and removes itself.
class SuperRedAnimation : public Sprite {
public:
    static constexpr int CELLS_COUNT = 6;
    static constexpr double SHOOT_INTERVAL = 0.1;
    static constexpr double SHAKE_POWER = 1;

    /// `onComplete` comes when the board has settled; during the add when there is nothing to change.
    SuperRedAnimation(Slot pos, OnComplete onComplete) : _pos(pos), _onComplete(std::move(onComplete)) {}

protected:
    void made() override;

private:
    void begin();
    void shoot();
    void changeFruit(Slot slot);
    void addGlow(Slot slot);
    void checkComplete();

    Slot _pos;
    OnComplete _onComplete;
    int _minColor = COLOR_NONE;
    std::vector<Fruit*> _availableFruits;
    int _shotsLeft = 0; ///< still to be fired
    int _flying = 0;    ///< droplets that have not landed
    int _shown = 0;     ///< droplets whose burst has not ended
    int _glowing = 0;
};

} // namespace game
