#include "widgets/map/PointButton.h"

#include "assets/AssetStores.h"
#include "assets/TesselAtlas.h"
#include "engine/animation/FrameClip.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"

namespace game {
namespace {

constexpr double SHINE_FPS = 20;
constexpr double SHINE_FADE_SECONDS = 0.5;

constexpr int BURSTS = 5;
constexpr double BURST_INTERVAL_MS = 100;
constexpr double BLINK_MS = 1000;

} // namespace

PointButton::PointButton(AssetStores* assets) : eng::Button(nullptr), _assets(assets) {}

PointButton::~PointButton() = default;

void PointButton::dispose() {
    removeLevelPulseContainer();
    _assets.reset();
    eng::Button::dispose();
}

// Its picture

AssetStores* PointButton::assets() const {
    return _assets;
}

Ref<Texture> PointButton::texture(std::string_view name) const {
    return _assets ? _assets->getTexture(name) : nullptr;
}

void PointButton::updateTextures() {
    if (const Ref<Texture> picture = texture(textureOf(_typeLevel, looksOpen()))) {
        setUpTexture(picture);
        setDownTexture(picture);
    }
}

void PointButton::setOffState() {
    if (const Ref<Texture> picture = texture(textureOf(_typeLevel, false)))
        setUpTexture(picture);
}

// Drawing the eye

DisplayObject* PointButton::addShine(Blend blend) {
    removeLevelPulseContainer();
    if (!_assets || !_assets->getTextureAtlas(TesselAtlas::ANIM_POINT_ATLAS_NAME))
        return nullptr;
    const auto shine = make<FrameClip>(_assets->getTextures("anim_point"), SHINE_FPS);
    shine->setName("shine");
    shine->setTouchable(false);
    shine->setBlend(blend);
    shine->setAlpha(0);
    tween(shine, SHINE_FADE_SECONDS)->to("alpha", 1)->owner(shine);
    scheduler().add(shine);
    addAt(_shine = shine, 0);
    return _shine;
}

void PointButton::removeLevelPulseContainer() {
    discard(_shine);
}

void PointButton::blink() {
    if (pending(_blinkEnd))
        return;
    _blinkEnd = after(
        BLINK_MS, [] {}, this);
    burst();
    for (int later = 1; later < BURSTS; ++later)
        after(
            later * BURST_INTERVAL_MS, [this] { burst(); }, this);
}

} // namespace game
