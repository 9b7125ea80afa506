#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

class PuzzlePetalAnimation;

/// The picture of a puzzle, centred on the origin. It glints now and then until it is hidden, and never removes itself.
class PuzzleAnimation : public ArmatureAnimation {
public:
    static constexpr int VIEW_RANDOM = 1, VIEW_BOTTLE = 2, VIEW_BUTTERFLY = 3, VIEW_FLOWER = 4;
    static constexpr const char *HIGHLIGHT = "Highlight", *HIDE = "Hide";

    explicit PuzzleAnimation(int view);

    /// Glints once, unless it is hiding.
    void play() override;
    void hide(OnComplete onComplete);
    /// A running petal of that colour in `container`, turned about its origin.
    static Ref<PuzzlePetalAnimation> addPetal(Sprite& container, int color, double rotation);

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override;
};

} // namespace game
