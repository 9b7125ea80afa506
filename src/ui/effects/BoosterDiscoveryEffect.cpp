#include "ui/effects/BoosterDiscoveryEffect.h"

#include "engine/tween/Scheduler.h"
#include "ui/effects/SafeBlendMode.h"

namespace game {

namespace {

// Seconds for one way of each loop.
constexpr double SCALE_DURATION = 1;
constexpr double ROTATE_DURATION = 3;
constexpr double LIGHT_DURATION = SCALE_DURATION;

constexpr double PULSE_SCALE = 1.5;
constexpr double ROTATE_ANGLE = PI / 180 * 10;
constexpr double LIGHT_ALPHA = 0.2;
constexpr double RAYS_SCALE = 0.3;
constexpr double RAYS_STRENGTH = 0.5;

void swing(DisplayObject* object, std::string_view property, double end, double seconds) {
    tween(object, seconds)->to(property, end)->repeat(0)->reverse()->owner(object);
}

} // namespace

BoosterDiscoveryEffect::BoosterDiscoveryEffect(Ref<Image> image, bool autoPlay)
    : _boosterImage(std::move(image)), _autoPlay(autoPlay) {}

void BoosterDiscoveryEffect::made() {
    _magicRays = make<MagicRays>();
    _magicRays->setScale(RAYS_SCALE);
    _magicRays->setStrength(RAYS_STRENGTH);
    add(_magicRays);

    _boosterImage->centerPivot();
    _boosterLight = make<QuadBatch>();
    _boosterLight->add(_boosterImage);
    _boosterLight->setBlend(SafeBlendMode::ADD);
    _boosterIcon = make<Sprite>();
    _boosterIcon->add(_boosterImage);
    _boosterIcon->add(_boosterLight);
    add(_boosterIcon);

    if (_autoPlay)
        playAnimation();
}

void BoosterDiscoveryEffect::playAnimation() {
    if (_boosterIcon->disposed())
        return;
    _magicRays->show();
    _boosterIcon->setRotation(-ROTATE_ANGLE);
    _boosterLight->setAlpha(0);
    swing(_boosterIcon, "scale", PULSE_SCALE, SCALE_DURATION);
    swing(_boosterIcon, "rotation", ROTATE_ANGLE, ROTATE_DURATION);
    swing(_boosterLight, "alpha", LIGHT_ALPHA, LIGHT_DURATION);
}

void BoosterDiscoveryEffect::destroy() {
    _magicRays->dispose();
    _boosterIcon->dispose();
}

} // namespace game
