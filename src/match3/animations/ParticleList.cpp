/*
 * Builds a smoke emitter from one fixed group of settings: at most 25 particles, whose size grows
 * from 70 to about 140 as they fade.
 */
#include "match3/animations/ParticleList.h"

#include "engine/animation/Emitter.h"

namespace game {

Ref<Emitter> ParticleList::smoke(Ref<Texture> texture) {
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
    return make<Emitter>(std::move(texture), SMOKE);
}

} // namespace game
