#include "maps/first/scenery/AnimPortal.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"

namespace game {
namespace {

constexpr const char* MOVEMENT = "AnimPortal";

} // namespace

AnimPortal::AnimPortal(AssetStores* assets)
    : ArmatureAnimation(TesselAtlas::ATLAS_PORTAL_ANIM, TesselAtlas::ATLAS_PORTAL_ANIM), _assets(assets) {
    _repeat = ENDLESS;
    setTouchable(false);
}

void AnimPortal::onAnimationComplete() {
    if (armature)
        jumpAndPlay(MOVEMENT);
}

Value AnimPortal::getConfig(const std::string& name) {
    const Value skeleton = _assets ? _assets->getObject(name) : Value();
    if (skeleton.isNone())
        Log::e("[AnimPortal]::getConfig - ERROR not found config: " + name);
    return skeleton;
}

Atlas* AnimPortal::getAtlas(const std::string& name) {
    return _assets ? _assets->getTextureAtlas(name) : nullptr;
}

} // namespace game
