#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The skin of a ball. It rocks now and then; a rolling movement repeats until `nextAnimation` ends it.
class BallAnimation : public ArmatureAnimation {
public:
    static constexpr const char* IDLE2 = "AnimBallIdle2";
    static constexpr const char* MOVE_LEFT = "AnimBallMove1";  ///< from the left
    static constexpr const char* MOVE_RIGHT = "AnimBallMove2"; ///< any other way

    BallAnimation();

    void play() override { playSomeState(_state); }
    void playState(const std::string& movement);
    const std::string& state() const { return _state; }

    std::string nextAnimation; ///< played when the present movement ends

private:
    void addToStageHandler() override;
    void onAnimationComplete() override;

    int _idleTimer = 0;
};

} // namespace game
