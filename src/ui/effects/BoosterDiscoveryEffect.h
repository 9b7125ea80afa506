#pragma once

#include "engine/display/Image.h"
#include "ui/effects/MagicRays.h"

namespace game {

/// Shows off what the player has got: rays behind the icon, and an icon that cannot keep still.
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
