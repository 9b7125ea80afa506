#include "mines/home/BuildAnimations.h"

#include "assets/TesselAssets.h"
#include "engine/time/Clock.h"
#include "widgets/map/FirstMapFace.h"

namespace game {
namespace {

constexpr Point HAMMER_OFFSET{-5, -10}; ///< of the clip's upper right corner

const AssetManagerZip* packsOfMap() {
    const FirstMapFace* map = FirstMapFace::current();
    return map ? map->assets() : nullptr;
}

} // namespace

BuildAnimation::BuildAnimation(std::string armatureId, int repeat)
    : ArmatureAnimation(TesselAtlas::ATLAS_BUILD_ANIMATION, TesselAtlas::SKELETON_BUILD_ANIMATION,
                        std::move(armatureId)) {
    _repeat = repeat;
    setTouchable(false);
}

Value BuildAnimation::getConfig(const std::string& name) {
    return packsOfMap() ? packsOfMap()->getObject(name) : Value();
}

Atlas* BuildAnimation::getAtlas(const std::string& name) {
    return packsOfMap() ? packsOfMap()->getTextureAtlas(name) : nullptr;
}

BuildHummerAnimation::BuildHummerAnimation(int strokes, Callback<> onStroke, Callback<> onComplete)
    : BuildAnimation("Hummer_anim", strokes), _onStroke(std::move(onStroke)), _onLastStroke(std::move(onComplete)) {}

void BuildHummerAnimation::addToStageHandler() {
    BuildAnimation::addToStageHandler();
    armatureClip->setPosition(HAMMER_OFFSET.x - armatureClip->width(), HAMMER_OFFSET.y);
}

void BuildHummerAnimation::play() {
    BuildAnimation::play();
    if (armature && _onStroke)
        after(STRIKE_MS, _onStroke, this);
}

void BuildHummerAnimation::onAnimationComplete() {
    const Ref<BuildHummerAnimation> held = this;
    BuildAnimation::onAnimationComplete();
    if (_repeat > 0)
        return play();
    TesselAssets::instance().clearAssetsAnimations();
    _onLastStroke();
}

} // namespace game
