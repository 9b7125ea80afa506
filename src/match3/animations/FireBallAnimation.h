#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// The icon of the goal of gun shots, around its origin: a bullet before a bang and a glow, which pulse at a shot.
class FireBallAnimation : public Sprite {
public:
    /// Nothing for the count that it got last, nor while it shows a shot.
    void play(int count);
    bool isShooting() const { return _shooting; }

private:
    void made() override;

    Ref<DisplayObject> _bang, _glow, _bullet;
    int _count = 0;
    bool _shooting = false;
};

} // namespace game
