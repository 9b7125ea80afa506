#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// Something that lies on a puzzle's picture. It rests after its first movement, and removes itself after its last.
class PuzzlePart : public ArmatureAnimation {
public:
    static constexpr const char *IDLE = "Idle", *HIDE = "Hide";

    void play() override { playSomeState(_firstMovement); }
    void hide() { playSomeState(_lastMovement); }

protected:
    explicit PuzzlePart(std::string armatureId, const char* firstMovement = IDLE, const char* lastMovement = HIDE);

    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    const char* _firstMovement;
    const char* _lastMovement;
};

} // namespace game
