#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A skeletal animation that loops, chains movements and fades. It stays where it is after its last play.
class BaseAnimation : public ArmatureAnimation {
public:
    explicit BaseAnimation(std::string atlasId, std::string skeletonId = {}, std::string armatureId = {});
    void dispose() override;

    bool loop() const { return _repeat < 1; }
    void setLoop(bool loop) { _repeat = loop ? 0 : 1; }

    // What follows when the present movement ends.
    void playNext(const std::string& movementId); ///< nothing here calls it
    void callNext(OnComplete call);

    // Fading.
    void appear(double seconds);
    /// Afterwards it removes itself, though not in the middle of a movement.
    void disappear(double seconds); ///< nothing here calls it
    /// Forgets what was to follow, and ends the fades.
    void clean();

protected:
    void made() override;
    void onAnimationComplete() override;

private:
    OnComplete _next;
};

} // namespace game
