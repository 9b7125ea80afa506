#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// A leaf that was knocked off a heap: it whirls from the origin to the goal with sparks and smoke, and swells there.
/// Then it calls back and removes itself.
class MapleLeafFlight : public Sprite {
public:
    /// Its colour tells how many leaves are left, 0 to 2. `way` is the goal as seen from the origin. Making it throws
    /// when the leaf's picture is missing.
    MapleLeafFlight(int leavesLeft, Point way, OnComplete onComplete);

protected:
    void made() override;

private:
    void arrive();

    int _leavesLeft;
    Point _way;
    OnComplete _onComplete;
    Ref<Image> _leaf;
};

} // namespace game
