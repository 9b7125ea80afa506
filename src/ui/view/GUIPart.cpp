#include "ui/view/GUIPart.h"

#include "assets/TesselAssets.h"
#include "engine/time/Clock.h"

namespace game {

GUIPart::GUIPart(std::string atlasName, std::string path, AssetManagerZip* useAssets,
                 std::function<void()> constructComplete)
    : GUIView(useAssets, std::move(atlasName)), _path(std::move(path)),
      _constructComplete(std::move(constructComplete)) {}

void GUIPart::made() {
    GUIView::made();
    if (!_assetManager && _viewClassName == TesselAtlas::COMMON_ATLAS_NAME)
        _assetManager = &TesselAssets::instance().getAssets();
    if (_assetManager)
        return build();
    _ownsAssets = true;
    _assetManager = TesselAssets::loadNewAssets(
        {_viewClassName}, [this] { build(); }, this);
}

void GUIPart::build() {
    _isBuilt = construct(_path);
    if (_isBuilt && _constructComplete && !disposed())
        after(0, std::exchange(_constructComplete, {}), this);
}

void GUIPart::dispose() {
    if (_ownsAssets && _assetManager)
        _assetManager->purge();
    _constructComplete = {};
    GUIView::dispose();
}

} // namespace game
