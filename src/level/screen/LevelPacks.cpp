#include "level/screen/LevelPacks.h"

#include "assets/TesselAssets.h"
#include "engine/formats/Unicode.h"
#include "level/screen/ScreenFit.h"
#include "rules/LevelArt.h"

#include <algorithm>

namespace game {

void LevelPacks::load(const LevelParams& level, std::function<void()> onFirstPart) {
    const LevelAssetNeeds needs = assetNeedsOf(level);
    TesselAssets::PackNames names = TesselAssets::addAssets(&needs);
    names.push_back(ScreenFit::backgroundOf(level));
    std::ranges::sort(names, [](const auto& one, const auto& other) { return compareNoCase(one, other) < 0; });

    const auto onLoaded = [this, onFirstPart = std::move(onFirstPart)] {
        TesselAssets::fitDocumentsToArt(*_first);
        _second = TesselAssets::loadNewAssets(
            TesselAssets::addAssets2Part(), [this] { takeSecondPart(); }, this);
        onFirstPart();
    };
    _first = TesselAssets::loadNewAssets(names, onLoaded, this);
    TesselAssets::instance().setLevelAssets(_first);
}

void LevelPacks::takeSecondPart() {
    TesselAssets::fitDocumentsToArt(*_second);
    for (const std::string& name : _second->getObjectNames())
        _first->addObject(name, _second->getObject(name));
    for (const std::string& name : _second->getXmlNames())
        _first->addXml(name, *_second->getXml(name));
    for (const std::string& name : _second->getTextureAtlasNames()) {
        _first->addTextureAtlas(name, _second->getTextureAtlas(name));
        _second->removeTextureAtlas(name, false);
    }
}

void LevelPacks::dispose() {
    if (TesselAssets& registry = TesselAssets::instance(); &registry.additionalAssets() == _first.get())
        registry.setLevelAssets(nullptr);
    for (Ref<AssetManagerZip>* part : {&_first, &_second})
        if (*part)
            std::exchange(*part, nullptr)->purge();
    Object::dispose();
}

} // namespace game
