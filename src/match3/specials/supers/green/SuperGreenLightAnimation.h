#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// A light on one cell of a green super's ray.
class SuperGreenLightAnimation : public SuperArmature {
public:
    /// With a delay, in seconds, it is transparent until then and fades in.
    explicit SuperGreenLightAnimation(double delay = 0);
    /// Before it is shown: it plays again and again, until it is disposed.
    void keepShining();

protected:
    void made() override;
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    void startPlay();

    double _delay;
    bool _endless = false;
};

} // namespace game
