#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// Two pictures that turn against each other about the sprite's origin. It takes no touches, and is empty when it was
/// made before its pack had loaded.
class Spinner : public Sprite {
public:
    /// Once, when the start packs are there.
    static void loadTexture();
    static bool isLoaded();

    /// Seconds for one turn.
    explicit Spinner(double rollDuration = 1.5) : _rollDuration(rollDuration) {}

protected:
    void made() override;

private:
    double _rollDuration;
};

} // namespace game
