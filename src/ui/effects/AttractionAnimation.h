#pragma once

#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

namespace game {

/// Draws the eye to a control: a glowing copy of its picture blinks a few times, bursts, and begins again. It lies just
/// above the control in that one's parent, and goes when the control leaves the stage.
class AttractionAnimation : public Sprite, public IAnimation {
public:
    explicit AttractionAnimation(DisplayObject* control) : _control(control) {}

    /// For a control that is not on the stage yet it begins when that gets there.
    void play() override;
    void stop() override;
    void jumpAndStop(int) override {}

private:
    void copyPicture();
    void followControl();
    void blink();
    void burst();

    Weak<DisplayObject> _control;
    Ref<Image> _copy;
};

} // namespace game
