#include "match3/specials/pieces/Match4ExplosionAnimation.h"

namespace game {

Match4ExplosionAnimation::Match4ExplosionAnimation(int color, Point direction, OnComplete onComplete)
    : Match4Animation(color, direction, std::move(onComplete)) {}

// Without a colour the armature's name is only known once the skeleton has been read.
void Match4ExplosionAnimation::playArmature(const std::string& name) {
    _animationId = name + LINE_EXPLOSION_SUFFIX;
    Match4Animation::playArmature(name);
}

void Match4ExplosionAnimation::addToStageHandler() {
    Match4Animation::addToStageHandler();
    jumpAndPlay(_animationId);
}

} // namespace game
