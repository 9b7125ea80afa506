#pragma once

#include "match3/animations/RestingAnimation.h"

namespace game {

/// The voodoo doll. It can hide and show up again any number of times.
class VoodooAnimation : public RestingAnimation {
public:
    static constexpr const char* HIDE = "Hide";

    /// `onHidden` comes at every end of HIDE, and may dispose the skin.
    explicit VoodooAnimation(OnComplete onHidden);
    void dispose() override;

private:
    double restMs() const override;
    void onAnimationComplete() override;

    OnComplete _onHidden;
};

} // namespace game
