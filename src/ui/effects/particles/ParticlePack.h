#pragma once

#include "engine/display/Image.h"
#include "engine/display/QuadBatch.h"
#include "ui/effects/particles/ParticleState.h"

#include <vector>

namespace game {

struct ParticlesPreset;

/// One burst: its particles, all drawn through one image into one batch. A pack serves one burst after another.
class ParticlePack {
public:
    /// Begins a burst at a point of the layer. A rotation of 0 leaves it to the preset.
    void setParam(Ref<Texture> texture, Point start, const ParticlesPreset& preset, double startRotation);
    /// Draws the particles and moves them on. False, and nothing drawn, when its life is over.
    bool doFrame();
    /// Takes it off its layer, ready for the next burst.
    void utilization();

    /// What goes onto the layer.
    QuadBatch* quadBatch() const { return _quadBatch; }

private:
    ParticleState makeParticle(Point start, const ParticlesPreset& preset, double startRotation) const;

    Ref<QuadBatch> _quadBatch = make<QuadBatch>();
    Ref<Image> _image;
    std::vector<ParticleState> _particles;
    int _lifeTimeFrames = 0;
    int _frameCounter = 0; ///< frames left
    double _alpha = 0;
    double _transparencyChangeSpeed = 0;
    bool _isAlphaCycled = false;
};

} // namespace game
