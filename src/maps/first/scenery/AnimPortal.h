#pragma once

#include "assets/AssetStores.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The whirling gate of a portal. It plays for as long as it lives.
class AnimPortal : public ArmatureAnimation {
public:
    /// Skeleton and atlas come from that registry, which stays the map's.
    explicit AnimPortal(AssetStores* assets);

private:
    void onAnimationComplete() override;
    Value getConfig(const std::string& name) override;
    Atlas* getAtlas(const std::string& name) override;

    Weak<AssetStores> _assets;
};

} // namespace game
