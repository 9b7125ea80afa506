#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace eng {
class Tween;
}

namespace game {

/// The hand that shows a gesture, again and again. Its position is that of the fingertip.
class TutorialHand : public Sprite {
public:
    TutorialHand();
    ~TutorialHand() override;

    void setPicture(Ref<DisplayObject> picture);

    /// Taps there; or, when the two differ, drags from one to the other.
    void show(Point from, Point to);
    void hide();

private:
    void pose(double share, Point from, Point to);

    Ref<Sprite> _finger = make<Sprite>();
    Ref<Tween> _motion;
};

} // namespace game
