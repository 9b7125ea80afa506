#pragma once

#include "mines/build/BuildCarousel.h"
#include "mines/build/CraftResItem.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/mine/BuildFaces.h"

namespace game {

/// The player picks a building, buys what is missing for it, and builds it. The purchase follows the closing. From the
/// coin shop the dialog comes back with the building that it showed.
class PopupBuildMobile final : public DialogOf<BuildData, KitDialog>, public BuildDialogFace {
public:
    static constexpr int RESOURCE_CELLS = 3;

    PopupBuildMobile();

    DisplayObject* windowContainer() override { return findNode("ElementsBuild"); } ///< nothing here calls it
    DisplayObject* showTutorRes() override { return _cells.empty() ? nullptr : _cells.front().zoom->getParent(); }

    void onShowComplete() override;
    void onHideComplete() override;

private:
    void onData() override;
    void onConstructComplete() override;
    void onClose() override;
    void onDispose() override;

    void clearDetails();
    void showDetails(const Value& entry);
    void showNeeds();
    void offerBuildWhenReady();
    int price() const;
    void onBuildClick();

    Ref<BuildCarousel> _carousel;
    Ref<Button> _build;
    std::vector<CraftResItem::Cell> _cells;
    Value _entry; ///< of the current building
    std::vector<Ref<CraftResItem>> _rows;
    bool _isBuildRequested = false;
};

} // namespace game
