#pragma once

#include "engine/display/Image.h"
#include "ui/effects/MagicRays.h"

namespace game {

/// The icon of a booster or prize that pulses, rocks and glows in front of small rays.
class BoosterDiscoveryEffect : public Sprite {
public:
    explicit BoosterDiscoveryEffect(Ref<Image> image, bool autoPlay = true);

    void playAnimation();
    /// Takes rays and icon away at once. The empty sprite is the caller's to remove.
    void destroy();

private:
    void made() override;

    Ref<Image> _boosterImage;
    Ref<QuadBatch> _boosterLight;
    Ref<Sprite> _boosterIcon;
    Ref<MagicRays> _magicRays;
    bool _autoPlay;
};

} // namespace game
