#pragma once

#include "core/Prelude.h"
#include "engine/display/QuadBatch.h"
#include "engine/display/Sprite.h"

#include <array>

namespace game {

/// A slowly turning fan of light behind a reward. It is invisible until it is shown.
class MagicRays : public Sprite {
public:
    void dispose() override;

    /// The opacity that the next `show` fades in to. What `setAlpha` sets, `show` overwrites.
    void setStrength(double alpha) { _strength = alpha; }
    /// Nothing happens when the picture of the ray is missing.
    void show();
    /// Fades out, then removes and disposes itself.
    void hide();

    // The turning alone.
    void start();
    void stop();

private:
    void made() override;
    void turn();

    std::array<Ref<QuadBatch>, 3> _fans; ///< from back to front
    double _strength = 1;
};

} // namespace game
