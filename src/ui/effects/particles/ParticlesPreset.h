#pragma once

#include "core/Prelude.h"
#include "engine/graphics/Color.h"

#include <optional>
#include <string_view>

namespace game {

/// What a burst of stars is like. The defaults give one without particles and without a life.
struct ParticlesPreset {
    static constexpr const char* CONVERT_MOVES_TO_SCORE = "ConvertMovesToScore";
    static constexpr double CONST_GRAVITY = 30;

    /// The defaults for a name that has no recipe.
    static const ParticlesPreset& named(std::string_view name);

    struct Range {
        double min = 0;
        double max = 0;

        /// Uniform, from the source of effects.
        double draw() const;
    };

    int particlesCount = 0;
    double lifeTimeMaxSeconds = 0;
    double lifeTimeMinPart = 0.5;
    double startRadius = 0; ///< of the disc in which the particles appear

    // Flying.
    Range speedAbs;          ///< pixels a second
    Range speedAngle;        ///< degrees; -90 is up
    double endSpeedCoef = 1; ///< share of the speed that is left at the end, gravity aside
    bool isGravitation = false;
    double gravitationalConstant = CONST_GRAVITY;
    Range rotationAngleSpeed; ///< radians a second
    bool randomAngle = true;

    // Looks. What is cycled reaches its end value at half of the life and returns.
    Range startSizeCoef;
    double endSizeMultiplier = 1;
    bool isSizeCycled = false;
    double startAlphaCoef = 1;
    double endAlphaCoef = 0;
    bool isAlphaCycled = false;
    std::optional<Blend> blendMode = Blend::Normal; ///< none: each burst glows or not, by chance
};

} // namespace game
