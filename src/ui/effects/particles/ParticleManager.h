#pragma once

#include "ui/effects/particles/ParticlePack.h"
#include "ui/effects/particles/ParticlesPreset.h"

#include <functional>
#include <string_view>
#include <vector>

namespace game {

class AssetStores;

/// Makes the short bursts of stars on the maps, and moves all of them once in every frame.
class ParticleManager : public Object {
public:
    static constexpr const char* LOG_CH = "[ParticleManager]";
    /// The assets of the map or the mine that is shown, or none: they hold the picture of the star.
    using AssetSource = std::function<const AssetStores*()>;

    static void setAssetSource(AssetSource source);
    /// While paused no burst is made, and those that live stand still.
    static void setPause(bool pause); ///< nothing here calls it

    /// One burst at a point of the layer. A rotation of 0 leaves it to the preset.
    static void createParticles(Sprite* targetLayer, std::string_view presetName, int startX = 0, int startY = 0,
                                double startRotation = 0);
    /// A small fountain of stars at a random point of that part of the layer; nothing without a layer.
    static void throwSparks(Sprite* layer, Rect area);

private:
    Ref<Texture> findStar() const;
    ParticlePack takePack();
    void update();

    AssetSource _assetSource;
    std::vector<ParticlePack> _livePacks;
    std::vector<ParticlePack> _freePacks;
    bool _pause = false;
};

} // namespace game
