#include "match3/elements/bombs/BombIdleAnimation.h"

#include "match3/animations/ColorWords.h"

namespace game {

namespace {

std::string wordOf(int color) {
    return colorWord(color, COLOR_NONE, {"Red", "Biege", "Yellow", "Green", "Blue", "Purple"});
}

} // namespace

BombIdleAnimation::BombIdleAnimation(int color)
    : ArmatureAnimation(TesselAtlas::ATLAS_BOMBS, TesselAtlas::ATLAS_BOMBS, "Anim" + wordOf(color) + "Bomb") {
    _colorFix = color;
    _state = "Idle" + wordOf(color);
}

void BombIdleAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    PivotPoint::center(armatureClip);
}

Ref<BombExplosionAnimation> BombIdleAnimation::playExplosion() const {
    const std::string movement = "Explosion" + wordOf(_colorFix);
    return make<BombExplosionAnimation>("Anim" + movement, movement);
}

} // namespace game
