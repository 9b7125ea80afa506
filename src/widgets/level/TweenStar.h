#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// The endless sway of one of a dialog's three stars. It takes the star into itself, where that was, with its own
/// origin in the star's middle, and ends with the dialog.
class TweenStar : public Sprite {
public:
    static constexpr double TWEEN_DURATION_SEC = 1.5;

    /// `index` is 0 to 2; the last star begins first.
    TweenStar(DisplayObject& star, int index) : _star(&star), _index(index) {}

protected:
    void made() override;

private:
    Weak<DisplayObject> _star;
    int _index;
};

} // namespace game
