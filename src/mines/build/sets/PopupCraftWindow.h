#pragma once

#include "mines/build/sets/CraftListDialog.h"
#include "player/catalog/CraftItemData.h"
#include "ui/controls/ToggleSwitcher.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {

/// Two tabs: the sets of buildings, and the storeroom, which sells resources by threes. From the coin shop it comes
/// back on the tab and the page that were left.
class PopupCraftWindow final : public DialogOf<CraftWindowData, CraftListDialog> {
public:
    enum Tab { SETS, STORAGE };

private:
    void onConstructComplete() override;
    void onClose() override;
    void onDispose() override { _tabs->destroy(); }

    void initTabs();
    void updateTab();
    void showSets();
    void showCoins();
    void openSet(const std::string& id);
    void buy(const CraftItemData& item);
    void addCoins();

    Ref<ToggleSwitcher> _tabs = make<ToggleSwitcher>();
};

} // namespace game
