#include "match3/board/covers/MapleLeafFlight.h"

#include "assets/TesselAssets.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ParticleTrail.h"

namespace game {

namespace {

constexpr const char* COLOR_BY_LEAVES_LEFT[] = {"Yellow", "Green", "Red"};
constexpr double FLIGHT_SECONDS = 1, FLIGHT_SCALE = 0.5;
constexpr double SWELL_SECONDS = 0.2, SWELL_SCALE = 1.2;

constexpr EmitterSettings SPARKS = {
    .max = 15,
    .life = 0.2,
    .lifeVar = 0.1,
    .angle = 200,
    .angleVar = 2,
    .startSize = 33,
    .endSize = 6,
    .blend = Blend::Add,
};

} // namespace

MapleLeafFlight::MapleLeafFlight(int leavesLeft, Point way, OnComplete onComplete)
    : _leavesLeft(leavesLeft), _way(way), _onComplete(std::move(onComplete)) {}

void MapleLeafFlight::made() {
    const TesselAssets& assets = TesselAssets::instance();
    const std::string color = COLOR_BY_LEAVES_LEFT[_leavesLeft];
    const Atlas* atlas = assets.getAtlas(TesselAtlas::ATLAS_MAPLE);
    const Ref<Texture> texture = atlas ? atlas->get("Leaf" + color + "Target") : nullptr;
    if (!texture)
        throw Error("no picture of a flying leaf");

    _leaf = make<Image>(texture);
    _leaf->centerPivot();
    _leaf->setScale(FLIGHT_SCALE);
    for (const auto& trail : {ParticleList::smoke(assets.getTexture(color + "Smoke")),
                              make<ParticleTrail>(assets.getTexture(color + "Particle"), SPARKS)}) {
        add(trail);
        trail->follow(_leaf, FLIGHT_SECONDS);
    }
    add(_leaf);

    const double turns = 1 - roundHalfUp(2 * effectRandom());
    tween(_leaf, FLIGHT_SECONDS, "easeOut")
        ->to("x", _way.x)
        ->to("y", _way.y)
        ->to("rotation", turns * 2 * PI)
        ->onDone([this] { arrive(); })
        ->owner(this);
}

void MapleLeafFlight::arrive() {
    const auto end = [this] {
        const OnComplete onComplete = _onComplete;
        dispose();
        onComplete();
    };
    tween(_leaf, SWELL_SECONDS, "easeOut")->to("scale", SWELL_SCALE)->onDone(end)->owner(this);
}

} // namespace game
