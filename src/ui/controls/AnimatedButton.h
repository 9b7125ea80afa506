#pragma once

#include "ui/controls/BaseButton.h"

namespace eng {
class Tween;
} // namespace eng

namespace game {

class ButtonFace;
class HintContainer;

/// A button that asks for attention from the moment it is made: two pulses, a rest, and again. A press stops that, and
/// it begins anew two seconds after the release.
class AnimatedButton : public BaseButton {
public:
    static constexpr double ANIM_BTN_INTERVAL_ANIM = 2000; ///< ms

    explicit AnimatedButton(DisplayObject* container, ClickCallback callback = {});
    ~AnimatedButton() override;

    void startAnimation();
    void stopAnimation();
    /// True starts the pulses; false does nothing.
    void buttonAnimation(bool start);

    void updateHintData(std::string text, double width = 200, double size = 15, double scale = 1);
    void changeStates(State state) override;

protected:
    void initialize() override;
    void destroy() override;

private:
    void pulseTo(double scale, double seconds, void (AnimatedButton::*next)());
    void shrink();
    void rest();
    void restartLater();

    Ref<HintContainer> _hintContainer;
    Ref<ButtonFace> _face;
    Ref<Tween> _pulse;
    int _restart = 0; ///< the timer
    int _pulsesOfPair = 0;
};

} // namespace game
