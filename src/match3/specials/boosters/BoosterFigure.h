#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A skeletal animation that appears, idles until it is told to act, and stays on the last pose of its action: the
/// cursors of the boosters, the tornadoes and the frozen arrows.
class BoosterFigure : public ArmatureAnimation {
public:
    struct Art {
        const char* atlas;
        const char* skeleton; ///< its first armature is shown
        const char* show;
        const char* idle;
    };

    explicit BoosterFigure(const Art& art);
    /// An action that is cut short still reports, a frame later: the turn may be waiting for it.
    void dispose() override;

    void play() override;
    void playShow();
    void playAction(const char* movement, OnComplete onFinish = {});

    /// None without art.
    Bone* bone(const char* name) const;

protected:
    void onAnimationComplete() override;

private:
    enum class Phase { Show, Idle, Action };

    const Art _art;
    Phase _phase = Phase::Show;
    OnComplete _onFinish;
};

} // namespace game
