/*
 * Runs an emitter that trails a moving object. Being on the stage puts it on the scheduler, whose
 * ticks reach advance, and leaving the stage takes it off again.
 */
#include "match3/animations/ParticleTrail.h"

#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr EmitterSettings SMOKE = {
    .max = 25,
    .life = 0.5,
    .angle = 200,
    .angleVar = 2,
    .startSize = 70,
    .endSize = 140,
    .endSizeVar = 35,
    .endColor = {.a = 0},
    .blend = Blend::Add,
};

} // namespace

void ParticleTrail::made() {
    Emitter::made();
    on(ADDED_TO_STAGE, this, [this] { scheduler().add(this); });
    on(REMOVED_FROM_STAGE, this, [this] { leaveScheduler(); });
}

void ParticleTrail::follow(DisplayObject* leader, double seconds) {
    _leader = leader;
    start(seconds);
}

void ParticleTrail::advance(double seconds) {
    if (_leader) {
        // Set before the base advances, so that new puffs start at the leader's present place.
        // Once the leader has gone, the last place stays.
        setEmitterX(_leader->x());
        setEmitterY(_leader->y());
    }
    Emitter::advance(seconds);
}

Ref<ParticleTrail> ParticleList::smoke(Ref<Texture> texture) {
    return make<ParticleTrail>(std::move(texture), SMOKE);
}

} // namespace game
