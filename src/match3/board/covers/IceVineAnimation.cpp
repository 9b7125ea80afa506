#include "match3/board/covers/IceVineAnimation.h"

#include "assets/TesselAtlas.h"

namespace game {

namespace {

constexpr const char* IDLE = "Idle";
constexpr const char* COLLECT = "Collect";
constexpr int DEFAULT_SHAPE = 2;
constexpr const char* SHAPE_WORDS[IceVineAnimation::SHAPES] = {
    "one",  "two", "three",  "four",   "five",     "six",      "seven",   "eight",
    "nine", "ten", "eleven", "twelve", "thirteen", "fourteen", "fifteen", "sixteen"};

} // namespace

IceVineAnimation::IceVineAnimation(int shape)
    : ArmatureAnimation(TesselAtlas::ATLAS_FROST_VINE, TesselAtlas::SKELETON_ICE_FROST_VINE,
                        "vine_" + shapeWord(shape) + "_anim") {
    _wantRemove = false;
}

std::string IceVineAnimation::shapeWord(int shape) {
    return SHAPE_WORDS[(shape >= 1 && shape <= SHAPES ? shape : DEFAULT_SHAPE) - 1];
}

void IceVineAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

void IceVineAnimation::playIdle() {
    if (isIdle())
        playSomeState(IDLE);
}

bool IceVineAnimation::isIdle() const {
    return _state != COLLECT;
}

void IceVineAnimation::playGrowUp(OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    playSomeState(COLLECT);
}

} // namespace game
