#pragma once

#include "ui/animation/ArmatureAnimation.h"

#include <span>

namespace game {

/// The look of an element that shows how many hits it has left. Each movement plays once and rests on its last frame.
/// The skin never removes itself; its element does.
class StagedSkin : public ArmatureAnimation {
public:
    /// The present movement, from its start.
    void play() override;
    /// Plays the movement of that stage; for a stage without one, the present movement again.
    void change(int stage);
    const std::string& state() const { return _state; }

protected:
    struct Stage {
        int number;
        const char* movement;
    };
    using Stages = std::span<const Stage>;

    /// `art` names both the atlas and the skeleton.
    StagedSkin(const char* art, std::string armatureId, std::string firstMovement, Stages changes);
    static std::string movementOf(Stages stages, int number, std::string fallback);

    void onAnimationComplete() override;

private:
    Stages _changes;
};

} // namespace game
