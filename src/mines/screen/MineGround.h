#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// All of a mine's screen that scrolls. It keeps the screen covered; where it is too small for that, it lies in the
/// middle.
class MineGround : public Sprite {
public:
    MineGround();

    /// Of the mine's picture, in pixels of the screen.
    void setPictureSize(Point size) { _size = size; }

    // Moving. Unless `now` is set it glides, a sixth of the way each frame.
    void mapGo(Point position, bool now = false);
    /// Brings one of its points to the middle of the screen.
    void centerOn(Point point, bool now = false);
    bool isGliding() const { return _isGliding; }

    // Under a finger.
    void hold();
    void dragBy(Point step);

private:
    void glide();

    Point _size;
    Point _target;
    bool _isGliding = false;
};

} // namespace game
