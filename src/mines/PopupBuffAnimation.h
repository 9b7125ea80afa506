#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The sparkle around a finished building in PopupBuff. Its art is in that dialog's own packs, so it exists only there.
class PopupBuffAnimation : public ArmatureAnimation {
public:
    static constexpr int PLAYS = 999;

    /// `onComplete` comes after the last play; never without the art.
    explicit PopupBuffAnimation(OnComplete onComplete = {});

private:
    void made() override;
    void addToStageHandler() override;
    void onAnimationComplete() override;
    Value getConfig(const std::string& name) override;
    Atlas* getAtlas(const std::string& name) override;
};

} // namespace game
