#include "ui/root/Spinner.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/RunState.h"
#include "engine/tween/Scheduler.h"
#include "state/MobileDevicePropertiesUtil.h"

#include <numbers>

namespace game {
namespace {

constexpr double FULL_TURN = 2 * std::numbers::pi;

struct SpinnerArt : Object {
    Ref<AssetManagerZip> assets;
    Ref<Texture> magic;
    Ref<Texture> particles;
};

SpinnerArt& art() {
    return runState<SpinnerArt>();
}

} // namespace

void Spinner::loadTexture() {
    const auto takeTextures = [] {
        art().magic = art().assets->getTexture("spiner_magic");
        art().particles = art().assets->getTexture("spiner_particles");
    };
    if (!art().assets)
        art().assets = TesselAssets::loadNewAssets({TesselAtlas::SPINNER_ATLAS_NAME}, takeTextures, &art());
}

bool Spinner::isLoaded() {
    return art().magic && art().particles;
}

void Spinner::made() {
    setTouchable(false);
    if (!isLoaded())
        return Log::e("[Spinner]", "::Error texture - ", true);
    for (const auto& [texture, turn] : {std::pair(art().magic, -FULL_TURN), std::pair(art().particles, FULL_TURN)}) {
        const auto image = make<Image>(texture);
        image->centerPivot();
        add(image);
        tween(image, _rollDuration)->to("rotation", turn)->repeat(0)->owner(this);
    }
    if (MobileDevicePropertiesUtil::iPhoneHD())
        setScale(DimensionManager::SCALE_FOR_IPHONE);
}

} // namespace game
