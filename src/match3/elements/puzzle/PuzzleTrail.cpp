#include "match3/elements/puzzle/PuzzleTrail.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "engine/display/Sprite.h"
#include "engine/graphics/Atlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ParticleTrail.h"

namespace game::PuzzleTrail {
namespace {

constexpr double DELAY_SECONDS = 0.1, FLIGHT_SECONDS = 1;

constexpr EmitterSettings GOLD_GLOW = {
    .max = 20,
    .life = 0.4,
    .startSize = 190,
    .startSizeVar = 30,
    .endSize = 60,
    .startColor = {.a = 0.3},
    .endColor = {.a = 0},
};

constexpr EmitterSettings STARS = {
    .max = 36,
    .life = 0.6,
    .lifeVar = 0.15,
    .xVar = 25,
    .yVar = 25,
    .speed = 130,
    .speedVar = 70,
    .angleVar = 180,
    .gravityY = 250,
    .startSize = 70,
    .startSizeVar = 25,
    .endSize = 15,
    .endColor = {.a = 0.3},
    .startRotationVar = 90,
    .endRotationVar = 180,
};

void send(Sprite& layer, Ref<Texture> texture, const EmitterSettings& settings, Point from, Point to) {
    if (!texture)
        return;
    const auto trail = make<ParticleTrail>(std::move(texture), settings);
    ParticleTrail* const source = trail;
    trail->setEmitterX(from.x);
    trail->setEmitterY(from.y);
    trail->on(Emitter::COMPLETE, source, [source] { source->dispose(); });
    layer.add(trail);
    trail->start();

    const Ref<Tween> flight = tween(trail, FLIGHT_SECONDS, "easeOut");
    flight->delay(DELAY_SECONDS)->to("emitterX", to.x)->to("emitterY", to.y);
    flight->onDone([source] { source->stop(); })->owner(source);
}

} // namespace

void launch(Sprite& layer, Point from, Point to) {
    if (Atlas* atlas = TesselAssets::instance().getAtlas(TesselAtlas::ATLAS_PUZZLE)) {
        send(layer, atlas->get("GoldParticle"), GOLD_GLOW, from, to);
        send(layer, atlas->get("Star"), STARS, from, to);
    }
}

} // namespace game::PuzzleTrail
