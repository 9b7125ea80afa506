#pragma once

#include "engine/graphics/Color.h"

namespace eng {

/// Factors on the channels of a particle's texture.
struct ColorFactors {
    double r = 1;
    double g = 1;
    double b = 1;
    double a = 1;
};

/// What the particles of an Emitter are like. Each draws its own numbers: value ± variance, uniform. Size, colour and
/// rotation run evenly from start to end over its life. Angles are in degrees here, clockwise from the right.
struct EmitterSettings {
    /// The most particles that live at once; `max` ÷ `life` appear in a second.
    int max = 25;
    double life = 1, lifeVar = 0;

    // Where it appears, seen from the emitter's point.
    double x = 0, xVar = 0;
    double y = 0, yVar = 0;

    // How it flies, in pixels and seconds.
    double speed = 0, speedVar = 0;
    double angle = 0, angleVar = 0;
    double gravityX = 0, gravityXVar = 0;
    double gravityY = 0, gravityYVar = 0;
    /// Accelerations away from the point where it was emitted, and clockwise around that.
    double radial = 0, radialVar = 0;
    double tangential = 0, tangentialVar = 0;

    // How it looks. The size is its width.
    double startSize = 70, startSizeVar = 0;
    double endSize = 70, endSizeVar = 0;
    ColorFactors startColor, startColorVar{0, 0, 0, 0};
    ColorFactors endColor, endColorVar{0, 0, 0, 0};
    double startRotation = 0, startRotationVar = 0;
    double endRotation = 0, endRotationVar = 0;
    Blend blend = Blend::Add;
};

} // namespace eng
