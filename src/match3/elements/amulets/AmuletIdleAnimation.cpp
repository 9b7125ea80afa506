/*
 * Chooses an armature and a movement by the amulet's gradation, plays that movement on request and
 * centres the clip when it comes onto the stage.
 */
#include "match3/elements/amulets/AmuletIdleAnimation.h"

#include "assets/TesselAtlas.h"

namespace game {

namespace {

struct Look {
    const char* armature;
    const char* movement;
};

const Look& lookOf(int gradation) {
    // Entry 0 serves all gradations without a look of their own. Its null movement is what makes
    // playIdle do nothing, so it must stay first.
    static constexpr Look LOOKS[] = {{"", nullptr},
                                     {"AnimAmuletOne", "AnimAmuletOneIdle2"},
                                     {"AnimAmuletTwo", "AnimAmuletTwoIdle2"},
                                     {"AnimAmuletThree", "AnimAmuletThree"}};
    // The table has four entries, so 1 to 3 pick their own, while 4 or -1 fall back to entry 0.
    return LOOKS[gradation > 0 && gradation < std::ssize(LOOKS) ? gradation : 0];
}

} // namespace

AmuletIdleAnimation::AmuletIdleAnimation(int gradation, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_AMULET_ANIMATION, TesselAtlas::SKELETON_AMULET_ANIMATION,
                        lookOf(gradation).armature),
      _gradation(gradation) {
    _onComplete = std::move(onComplete);
}

void AmuletIdleAnimation::playIdle() {
    if (const char* movement = lookOf(_gradation).movement)
        playSomeState(movement);
}

void AmuletIdleAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

} // namespace game
