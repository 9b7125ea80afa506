#pragma once

#include "core/Prelude.h"
#include "engine/base/Ref.h"

namespace eng {
class Emitter;
class Texture;
} // namespace eng

namespace game {

struct ParticleList {
    /// The trail of all that flies to a goal: puffs that stay where they were left, swell and fade. It is stopped, and
    /// on no layer and no scheduler.
    static Ref<Emitter> smoke(Ref<Texture> texture);
};

} // namespace game
