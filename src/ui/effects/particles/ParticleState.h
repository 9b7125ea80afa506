#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"

namespace game {

/// One particle of a burst. All speeds are per frame.
struct ParticleState {
    void doFrame(bool secondHalf) {
        position = position + speed;
        speed = speed + acceleration;
        rotation += rotationSpeed;
        scale += isSizeCycled && secondHalf ? -sizeChangeSpeed : sizeChangeSpeed;
    }

    Point position;
    Point speed;
    Point acceleration; ///< with gravity
    double rotation = 0;
    double rotationSpeed = 0;
    double scale = 0;
    double sizeChangeSpeed = 0;
    bool isSizeCycled = false;
};

} // namespace game
