#include "ui/effects/MagicRays.h"

#include "assets/TesselAssets.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "ui/effects/SafeBlendMode.h"

#include <cmath>

namespace game {

namespace {

struct Fan {
    int rays;
    double turnPerFrame;
    double scale;
    double alpha;
};
constexpr std::array<Fan, 3> FANS = {{{8, PI / 1440, 1, 1}, {12, -PI / 360, 0.9, 1}, {30, PI / 720, 0.8, 0.8}}};

constexpr double FADE_IN_SECONDS = 1;
constexpr double FADE_OUT_SECONDS = 0.5;

Ref<QuadBatch> makeFan(const Fan& fan, Image& ray) {
    auto batch = make<QuadBatch>();
    for (int i = 0; i < fan.rays; ++i) {
        ray.setRotation(2 * PI * i / fan.rays);
        batch->add(&ray);
    }
    batch->setBlend(SafeBlendMode::ADD);
    batch->setScale(fan.scale);
    batch->setAlpha(fan.alpha);
    return batch;
}

double brightnessAt(double angle) {
    return 0.5 + 0.5 * std::abs(std::sin(angle));
}

} // namespace

void MagicRays::made() {
    Log::add("[MagicRays]::constructor");
    setTouchable(false);
    setVisible(false);
    const Atlas* atlas = TesselAssets::instance().getAssets().getTextureAtlas(TesselAtlas::COMMON_ATLAS_NAME);
    const Ref<Texture> texture = atlas ? atlas->get("LightRay") : nullptr;
    if (!texture)
        return Autolog::sendLogToServer("MagicRay_init", Error("the texture LightRay is missing"));

    const auto ray = make<Image>(texture);
    ray->setBlend(SafeBlendMode::ADD);
    ray->setPivot(0, texture->height() / 2);
    for (size_t i = 0; i < FANS.size(); ++i)
        add(_fans[i] = makeFan(FANS[i], *ray));
}

void MagicRays::show() {
    if (!_fans[0])
        return;
    start();
    scheduler().removeTweens(this);
    setVisible(true);
    setAlpha(0);
    tween(this, FADE_IN_SECONDS, "easeOut")->to("alpha", _strength)->owner(this);
}

void MagicRays::hide() {
    scheduler().removeTweens(this);
    tween(this, FADE_OUT_SECONDS, "easeOut")->to("alpha", 0)->onDone([this] { dispose(); })->owner(this);
}

void MagicRays::start() {
    if (_fans[0])
        on(FRAME, this, &MagicRays::turn);
}

void MagicRays::stop() {
    off(FRAME, this, &MagicRays::turn);
}

void MagicRays::turn() {
    for (size_t i = 0; i < FANS.size(); ++i)
        _fans[i]->setRotation(_fans[i]->rotation() + FANS[i].turnPerFrame);
    _fans[0]->setAlpha(brightnessAt(_fans[0]->rotation()));
    // The second fan grows as it dims.
    _fans[1]->setAlpha(brightnessAt(_fans[1]->rotation() / 4));
    _fans[1]->setScale(2 - _fans[1]->alpha());
}

void MagicRays::dispose() {
    if (!disposed())
        Log::add(" MagicRays destruct");
    setVisible(false);
    _fans = {};
    Sprite::dispose();
}

} // namespace game
