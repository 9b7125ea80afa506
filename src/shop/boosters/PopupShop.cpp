#include "shop/boosters/PopupShop.h"

#include "analytics/KeltoStat.h"
#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "engine/formats/Unicode.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "shop/boosters/ShopTab.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "widgets/shop/ShopItemRenderer.h"

#include <algorithm>

namespace game {
namespace {

constexpr int ROWS_PER_PAGE = 3;

/// What the layout has for the other windows that are built from it.
constexpr const char* UNUSED_NODES[] = {"tfStoreTitle", "BtnBackShop", "BtnExitShop",
                                        "ShopPages1",   "ShopPages2",  "ShopPages3"};

bool isCoinShopPending() {
    return DialogManager::isPending(Dialogs::PopupBuyCoins);
}

} // namespace

PopupShop::PopupShop() : DialogOf({.pack = DialogPacks::SHOPS, .node = "PopupShopCraftV"}) {}

void PopupShop::onConstructComplete() {
    for (const char* name : UNUSED_NODES)
        if (DisplayObject* unused = findNode(name))
            unused->setVisible(false);
    closeButton();
    button("PnaelCoinsPopup.BtnAdd", [this] { onAddCoinsClick(); });
    _dots = PageDots(findNode("ContainerDots"));
    _hasVip = UserBoosters::getVIP();

    const int page = data().page;
    initList();
    initTabs();
    _list->stepTo(page);

    on(ShopItemRenderer::ON_ITEM_BUY, this, &PopupShop::onItemBuy);
    on(ShopItemRenderer::ON_ITEM_INFO, this, &PopupShop::onItemInfo);
    UserBoosters::inst().on(UserBoosters::CHANGE, this, &PopupShop::onBoostersChange);
    EventManager::add(GameEvent::GAME_COINS_CHANGED, this, &PopupShop::showCoins);
    showCoins();
    Stat::shopWindowOpen();
    DialogOf::onConstructComplete();
}

void PopupShop::initList() {
    _list = make<List>(&sprite("ContainerItems"), rowsOf<ShopItemRenderer>(), List::VERTICAL);
    _list->setVgap((_list->height() - ROWS_PER_PAGE * _list->itemHeight()) / ROWS_PER_PAGE);
    _list->setUseTouchScroll(true);
    _list->on(UIControlEvent::SCROLL_COMPLETE, this, &PopupShop::onScrollComplete);
}

void PopupShop::initTabs() {
    const TesselAssets& assets = TesselAssets::instance();
    int count = 0;
    for (const ShopTab& tab : ShopTab::all())
        _tabs->addToggleButton(make<StatesButton>(&sprite(concat("ContainerIcon", ++count)),
                                                  assets.getTexture(tab.texture), nullptr,
                                                  assets.getTexture(tab.pressedTexture)));
    _tabs->setSelectedIndex(std::clamp(data().tab, 0, count - 1));
    _tabs->on(ToggleSwitcher::TOGGLE_SELECTED, this, &PopupShop::onTabClick);
    updateTab();
}

void PopupShop::onShowComplete() {
    DialogOf::onShowComplete();
    resumePurchase(data().autoBuy, [this](int item) { purchaseItem(ShopListItems::getBoosterById(item)); });
}

void PopupShop::onDispose() {
    _tabs->destroy();
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::UPDATE_USER));
}

// What is shown

void PopupShop::onTabClick() {
    playClick();
    if (_tabs->selectedIndex() != data().tab)
        updateTab();
}

void PopupShop::updateTab() {
    data().tab = _tabs->selectedIndex();
    data().page = 0;
    setDataProvider();
    _list->updateDataProvider();
    setText("tfTitle", upper(LangManager::get(ShopTab::all()[data().tab].title)));
    _dots.show(_list->pageCount(), 0);
}

void PopupShop::setDataProvider() {
    std::vector<ShopItem> items;
    for (Booster* booster : ShopTab::all()[data().tab].contents())
        items.push_back({.booster = booster});
    _list->setDataProvider(items);
}

/// The page stays.
void PopupShop::refreshRows() {
    setDataProvider();
    _list->refreshDataProvider();
}

void PopupShop::onScrollComplete() {
    data().page = _list->pageIndex();
    _dots.select(data().page);
}

void PopupShop::onBoostersChange() {
    if (const bool hasVip = UserBoosters::getVIP(); hasVip != std::exchange(_hasVip, hasVip))
        refreshRows();
}

void PopupShop::showCoins() {
    setText("PnaelCoinsPopup.tfCount", std::to_string(player().coins()));
}

// What the player asks for

void PopupShop::onItemBuy(Event& request) {
    if (_list->isScrolling())
        return;
    playClick();
    purchaseItem(request.dataAs<ShopItem>()->booster);
}

void PopupShop::onItemInfo(Event& request) {
    if (!_list->isScrolling() && !isBusy())
        detourTo(Dialogs::PopupBuyBooster({.item = request.dataAs<ShopItem>()->booster->id(), .needPopupShop = true}));
}

void PopupShop::purchaseItem(const Booster* item) {
    if (!item)
        return Log::w(LOG_CH, "Abort Purchase Unknown Item");
    if (isBusy() || !item->unlocked())
        return;
    if (!player().canBuy(item->chargedPrice()) && isCoinShopPending())
        return hide();
    buyForCoins(*item, data().autoBuy, KeltoStat::PAY_FROM_SHOP, [this] {
        showCoins();
        refreshRows();
    });
}

/// The shop comes back as a new one, on its first tab.
void PopupShop::onAddCoinsClick() {
    isCoinShopPending() ? hide() : detourTo(Dialogs::PopupBuyCoins({.dialog = Dialogs::PopupShop}));
}

} // namespace game
