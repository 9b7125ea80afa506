#pragma once

#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Suggests a building that would have helped: after a lost level, or when the lives are gone.
class PopupBuildingOffer final : public DialogOf<BuildingOfferData, KitDialog> {
public:
    PopupBuildingOffer() : DialogOf({.pack = DialogPacks::WHEELS, .node = oriented("PopupBuildingOffer")}) {}

private:
    void onConstructComplete() override;
    void onDispose() override;
    void showTexts();
    void findPicture();
    void showPicture(const AssetManagerZip& icons);
    void onBuildClick();
    std::string buildingName() { return data().building["name"].toText(); }

    // While there is no home to lend its pictures.
    Ref<AssetManagerZip> _ownIcons;
    Ref<DisplayObject> _spinner;
};

} // namespace game
