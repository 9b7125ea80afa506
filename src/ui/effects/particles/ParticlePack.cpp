#include "ui/effects/particles/ParticlePack.h"

#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Engine.h"
#include "ui/effects/SafeBlendMode.h"
#include "ui/effects/particles/ParticlesPreset.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

using Range = ParticlesPreset::Range;

Point pointInDisc(double radius) {
    const double x = Range{-radius, radius}.draw();
    const double halfChord = std::sqrt(radius * radius - x * x);
    return {x, Range{-halfChord, halfChord}.draw()};
}

Blend blendOf(const ParticlesPreset& preset) {
    if (preset.blendMode)
        return *preset.blendMode;
    return effectRandom() > 0.5 ? SafeBlendMode::ADD : Blend::Normal;
}

/// What one frame adds so that `change` is reached at the end of the life, or at its half when it is cycled.
double stepOf(double change, int frames, bool cycled = false) {
    return change / std::max(frames, 1) * (cycled ? 2 : 1);
}

} // namespace

void ParticlePack::setParam(Ref<Texture> texture, Point start, const ParticlesPreset& preset, double startRotation) {
    _image = make<Image>(std::move(texture));
    _image->centerPivot();
    _image->setBlend(blendOf(preset));
    _quadBatch->setTouchable(false);

    _lifeTimeFrames =
        toInt32(preset.lifeTimeMaxSeconds * Range{preset.lifeTimeMinPart, 1}.draw() * engine().frameRate());
    _frameCounter = _lifeTimeFrames;
    _alpha = preset.startAlphaCoef;
    _isAlphaCycled = preset.isAlphaCycled;
    _transparencyChangeSpeed = stepOf(preset.endAlphaCoef - preset.startAlphaCoef, _lifeTimeFrames, _isAlphaCycled);

    _particles.clear();
    for (int i = 0; i < preset.particlesCount; ++i)
        _particles.push_back(makeParticle(start, preset, startRotation));
}

ParticleState ParticlePack::makeParticle(Point start, const ParticlesPreset& preset, double startRotation) const {
    const double frameRate = engine().frameRate();
    ParticleState particle;
    particle.position = start + pointInDisc(preset.startRadius);

    const double speed = preset.speedAbs.draw() / frameRate;
    const double direction = preset.speedAngle.draw() * PI / 180;
    particle.speed = Point{std::cos(direction), std::sin(direction)} * speed;
    particle.acceleration = particle.speed * stepOf(preset.endSpeedCoef - 1, _lifeTimeFrames);
    if (preset.isGravitation)
        particle.acceleration.y += preset.gravitationalConstant / frameRate;

    particle.rotation = startRotation == 0 && preset.randomAngle ? 2 * PI * effectRandom() : startRotation;
    particle.rotationSpeed = preset.rotationAngleSpeed.draw() / frameRate;
    particle.scale = preset.startSizeCoef.draw();
    particle.isSizeCycled = preset.isSizeCycled;
    particle.sizeChangeSpeed =
        stepOf(particle.scale * (preset.endSizeMultiplier - 1), _lifeTimeFrames, preset.isSizeCycled);
    return particle;
}

bool ParticlePack::doFrame() {
    if (_frameCounter == 0)
        return false;
    const bool secondHalf = --_frameCounter < _lifeTimeFrames * 0.5;
    _alpha += _isAlphaCycled && secondHalf ? -_transparencyChangeSpeed : _transparencyChangeSpeed;
    _image->setAlpha(_alpha);
    _quadBatch->clear();
    for (ParticleState& particle : _particles) {
        _image->setPosition(particle.position);
        _image->setRotation(particle.rotation);
        _image->setScale(particle.scale);
        _quadBatch->add(_image);
        particle.doFrame(secondHalf);
    }
    return true;
}

void ParticlePack::utilization() {
    _image.reset();
    _quadBatch->removeFromParent();
    _quadBatch->release();
}

} // namespace game
