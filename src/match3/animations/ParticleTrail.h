#pragma once

#include "core/Prelude.h"
#include "engine/animation/Emitter.h"

namespace game {

/// The particles that something leaves on its way to a goal. It moves for as long as it is on the stage.
class ParticleTrail : public Emitter {
public:
    using Emitter::Emitter;

    /// Emits where the leader is, which lies on the same layer.
    void follow(DisplayObject* leader, double seconds = ENDLESS);
    void advance(double seconds) override;

protected:
    void made() override;

private:
    Weak<DisplayObject> _leader;
};

struct ParticleList {
    /// Puffs that stay where they were left, swell and fade.
    static Ref<ParticleTrail> smoke(Ref<Texture> texture);
};

} // namespace game
