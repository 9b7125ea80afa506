#pragma once

#include "ui/controls/ToggleSwitcher.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/lists/List.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/shop/PageDots.h"

namespace game {

/// The booster shop: three tabs over a list of three rows a page. Its record always holds the tab and the page that are
/// shown, so it comes back there from the coin shop.
class PopupShop : public DialogOf<ShopData, KitDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupShop]";

    PopupShop();

private:
    void onConstructComplete() override;
    void initList();
    void initTabs();
    void onShowComplete() override;
    void onDispose() override;

    // What is shown.
    void onTabClick();
    void updateTab();
    void setDataProvider();
    void refreshRows();
    void onScrollComplete();
    void onBoostersChange();
    void showCoins();

    // What the player asks for.
    void onItemBuy(Event& request);
    void onItemInfo(Event& request);
    void purchaseItem(const Booster* item);
    void onAddCoinsClick();

    Ref<List> _list;
    Ref<ToggleSwitcher> _tabs = make<ToggleSwitcher>();
    PageDots _dots;
    bool _hasVip = false; ///< when the rows were last chosen
};

} // namespace game
