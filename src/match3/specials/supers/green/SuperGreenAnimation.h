#pragma once

#include "match3/specials/supers/green/SuperGreenAroundEffectAnimation.h"
#include "rules/Slot.h"

#include <array>

namespace game {

/// The direction picker of a green super: arrows around it and lights on its rays while the player chooses, then
/// leaves along the chosen ray. The lights show the rays, not the exact strike: they go on behind a jewel.
class SuperGreenAnimation : public Object {
public:
    explicit SuperGreenAnimation(Slot cell) : _cell(cell) {}
    /// Takes the arrows and the lights of the rays away. Leaves fly on, and still report.
    void dispose() override;

    void addAroundAnimations();
    /// `onCover` comes when the leaves have reached the edge of the board.
    void cellTouchedAnimation(Direction way, OnComplete onCover);

private:
    void addArrow(size_t index);
    void addLights(Direction way);
    Ref<Sprite> addLight(Slot slot);

    Slot _cell;
    std::array<Ref<SuperGreenAroundEffectAnimation>, 8> _arrows; ///< clockwise; none toward an edge
    Ref<Sprite> _lights;
};

} // namespace game
