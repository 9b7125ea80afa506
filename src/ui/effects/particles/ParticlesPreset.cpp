#include "ui/effects/particles/ParticlesPreset.h"

#include "engine/base/Random.h"

namespace game {

namespace {

constexpr ParticlesPreset NO_RECIPE;
constexpr ParticlesPreset STAR_FOUNTAIN = {
    .particlesCount = 16,
    .lifeTimeMaxSeconds = 0.7,
    .startRadius = 30,
    .speedAbs = {100, 300},
    .speedAngle = {-135, -45},
    .endSpeedCoef = 0.5,
    .isGravitation = true,
    .rotationAngleSpeed = {1, 5},
    .startSizeCoef = {0.1, 0.5},
    .endSizeMultiplier = 0.8,
    .endAlphaCoef = 0.2,
};

} // namespace

const ParticlesPreset& ParticlesPreset::named(std::string_view name) {
    return name == CONVERT_MOVES_TO_SCORE ? STAR_FOUNTAIN : NO_RECIPE;
}

double ParticlesPreset::Range::draw() const {
    return min + (max - min) * effectRandom();
}

} // namespace game
