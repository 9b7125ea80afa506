#pragma once

#include "engine/base/Callback.h"
#include "mines/build/sets/CraftListDialog.h"
#include "mines/build/sets/SetData.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {

class BuildItemRenderer;

/// The buildings of one set. They are built one after the other, on Facebook by the game server.
class PopupBuildWindow final : public DialogOf<BuildWindowData, CraftListDialog> {
public:
    /// The pictures of the buildings are there; also at the start of a scroll, and after a rebuild.
    static constexpr const char* LOAD_COMPLETE = "LOAD_COMPLETE";

    const SetData& getData() const { return _set; }
    /// None while that building's page has no cells.
    BuildItemRenderer* getBuildItem(int id); ///< nothing here calls it

    // For its cells.
    /// None until they are loaded.
    const AssetManagerZip* assetsCraft() const { return _hasPictures ? _assetsCraft.get() : nullptr; }
    void build(const std::string& itemId, Callback<> onFailed);

private:
    void onData() override { _set = SetData(data().set); }
    void onConstructComplete() override;
    void onDispose() override;
    void showBuildings();
    void rebuildItems();
    void onBackCallback();

    SetData _set;
    Ref<AssetManagerZip> _assetsCraft;
    bool _hasPictures = false;
};

} // namespace game
