#include "mines/build/sets/PopupCraftWindow.h"

#include "analytics/KeltoStat.h"
#include "assets/TesselAssets.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "mines/build/sets/CraftItemRenderer.h"
#include "mines/build/sets/SetsItemRenderer.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "widgets/shop/ShopItemRenderer.h"

#include <algorithm>

namespace game {
namespace {

struct TabLook {
    const char* title;
    const char* texture;
    const char* pressedTexture;
    const char* node;
};

constexpr TabLook TABS[] = {
    {"build_title", "BtnShopBoosters", "BtnShopBoostersPressed", "ContainerButton2"},
    {"tab_storage", "BtnShopStore", "BtnShopStorePressed", "ContainerButton3"},
};
constexpr double TAB_HINT_WIDTH = 200;
constexpr double TAB_HINT_SIZE = 20;

std::vector<ShopItem> resources() {
    std::vector<ShopItem> items;
    for (const Ref<CraftItemData>& item : ShopListItems::getCraftItems())
        if (item->type() == CraftItemData::TYPE_RESOURCE)
            items.push_back({.craftItem = item});
    return items;
}

} // namespace

void PopupCraftWindow::onConstructComplete() {
    closeButton();
    button("PnaelCoinsPopup.BtnAdd", [this] { addCoins(); });
    showCoins();

    on(SetsItemRenderer::ON_ACTIVATE, this, [this] {
        showCoins();
        updateTab();
    });
    on(SetsItemRenderer::ON_BUILD, this, [this](Event& row) { openSet(row.dataAs<SetData>()->id); });
    on(CraftItemRenderer::ON_CRAFT_ITEM_BUY, this, [this](Event& row) { buy(**row.dataAs<Ref<CraftItemData>>()); });
    on(ShopItemRenderer::ON_ITEM_BUY, this, [this](Event& row) {
        playClick();
        buy(*row.dataAs<ShopItem>()->craftItem);
    });

    initList(rowsOf<SetsItemRenderer>(), {"BtnBackShop", "tfStoreTitle"});
    initTabs();
    turnToPage(data().page);
    DialogOf::onConstructComplete();
}

void PopupCraftWindow::initTabs() {
    const TesselAssets& assets = TesselAssets::instance();
    for (const TabLook& look : TABS) {
        const auto tab = make<StatesButton>(&sprite(look.node), assets.getTexture(look.texture), nullptr,
                                            assets.getTexture(look.pressedTexture));
        tab->updateHintData(LangManager::get(look.title), TAB_HINT_WIDTH, TAB_HINT_SIZE);
        _tabs->addToggleButton(tab);
    }
    _tabs->setSelectedIndex(data().tab == STORAGE ? STORAGE : SETS);
    _tabs->on(ToggleSwitcher::TOGGLE_SELECTED, this, [this] {
        playClick();
        if (_tabs->selectedIndex() != data().tab)
            updateTab();
    });
    updateTab();
}

// What is shown

void PopupCraftWindow::updateTab() {
    data().tab = _tabs->selectedIndex();
    setToken("tfTitle", TABS[data().tab].title);
    if (data().tab == SETS)
        return showSets();
    _list->setItemRenderer(rowsOf<ShopItemRenderer>());
    showItems(resources());
}

void PopupCraftWindow::showSets() {
    const std::vector<SetData> sets(data().sets.begin(), data().sets.end());
    std::vector<SetsItem> rows;
    for (const SetData& set : sets)
        rows.push_back({set, SetsItem::stateOf(set, sets)});
    _list->setItemRenderer(rowsOf<SetsItemRenderer>());
    showItems(rows);
}

void PopupCraftWindow::showCoins() {
    setText("PnaelCoinsPopup.tfCount", std::to_string(player().coins()));
}

// What the player asks for

void PopupCraftWindow::openSet(const std::string& id) {
    const auto record = std::ranges::find(data().sets, id, [](const Value& set) { return SetData(set).id; });
    DialogManager::showDialog(Dialogs::PopupBuildWindow({*record}));
    hide();
}

void PopupCraftWindow::buy(const CraftItemData& item) {
    constexpr int UNITS = ShopItemRenderer::CRAFT_ITEM_COUNT;
    if (_list->isScrolling())
        return;
    if (!player().canBuy(static_cast<double>(item.getPrice()) * UNITS))
        return addCoins();
    const auto onBought = [this] {
        showCoins();
        if (data().tab != STORAGE)
            return;
        _list->setDataProvider(resources());
        _list->refreshDataProvider();
    };
    Connection::buyCraftItemForSeeds(item, UNITS, onBought, KeltoStat::PAY_FROM_ACTION, {}, this);
}

void PopupCraftWindow::addCoins() {
    data().page = _list->pageIndex();
    detourForCoins(0);
}

/// Under a tutorial too.
void PopupCraftWindow::onClose() {
    playClick();
    SoundManager::playSound(MSound::WINDOW_HIDE);
    hide();
}

} // namespace game
