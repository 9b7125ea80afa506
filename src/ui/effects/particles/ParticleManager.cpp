#include "ui/effects/particles/ParticleManager.h"

#include "assets/AssetStores.h"
#include "core/log/Log.h"
#include "engine/base/Random.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"

namespace game {

void ParticleManager::setAssetSource(AssetSource source) {
    runState<ParticleManager>()._assetSource = std::move(source);
}

void ParticleManager::setPause(bool pause) {
    runState<ParticleManager>()._pause = pause;
}

void ParticleManager::createParticles(Sprite* targetLayer, std::string_view presetName, int startX, int startY,
                                      double startRotation) {
    ParticleManager& manager = runState<ParticleManager>();
    if (manager._pause)
        return;
    if (!targetLayer)
        return Log::e(LOG_CH, "Error No Target Layer");
    Ref<Texture> star = manager.findStar();
    if (!star)
        return Log::e("[ParticlePack]", "Error Set Params No Image");

    ParticlePack& pack = manager._livePacks.emplace_back(manager.takePack());
    const Point start{static_cast<double>(startX), static_cast<double>(startY)};
    pack.setParam(std::move(star), start, ParticlesPreset::named(presetName), startRotation);
    targetLayer->add(pack.quadBatch());
    stage().on(Stage::FRAME, &manager, &ParticleManager::update);
}

void ParticleManager::throwSparks(Sprite* layer, Rect area) {
    if (layer)
        createParticles(layer, ParticlesPreset::CONVERT_MOVES_TO_SCORE, toInt32(area.x + effectRandom() * area.width),
                        toInt32(area.y + effectRandom() * area.height));
}

Ref<Texture> ParticleManager::findStar() const {
    if (const AssetStores* assets = _assetSource ? _assetSource() : nullptr)
        return assets->getTexture("ParticleStar");
    Log::w("ParticleID.linkImage: no aaset for particle image");
    return nullptr;
}

ParticlePack ParticleManager::takePack() {
    if (_freePacks.empty())
        return {};
    ParticlePack pack = std::move(_freePacks.back());
    _freePacks.pop_back();
    return pack;
}

void ParticleManager::update() {
    if (_pause)
        return;
    for (auto pack = _livePacks.end(); pack != _livePacks.begin();) {
        if ((--pack)->doFrame())
            continue;
        pack->utilization();
        _freePacks.push_back(std::move(*pack));
        pack = _livePacks.erase(pack);
    }
    if (_livePacks.empty())
        stage().off(Stage::FRAME, this, &ParticleManager::update);
}

} // namespace game
