/*
 * Lists the buildings of a set and places the orders that its cells ask for. Cells appear at once
 * and draw their pictures on LOAD_COMPLETE, which is sent when the packs arrive, when scrolling
 * starts and after a rebuild. A successful order makes all the rows anew, since one finished
 * building can open the next.
 */
#include "mines/build/sets/PopupBuildWindow.h"

#include "analytics/KeltoStat.h"
#include "assets/TesselAssets.h"
#include "core/events/GameEvent.h"
#include "mines/build/sets/BuildItemRenderer.h"
#include "mines/home/Buildings.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "social/OxaSocApi.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/controls/UIControlEvent.h"

namespace game {
namespace {

// Searches depth first, without looking inside a cell, and finds only cells that are in the
// display tree at the moment; for others the result is null.
BuildItemRenderer* cellBelow(DisplayObject& node, int id) {
    if (auto* cell = dynamic_cast<BuildItemRenderer*>(&node))
        return cell->id() == id ? cell : nullptr;
    if (const Sprite* sprite = node.asSprite())
        for (DisplayObject* child : sprite->children())
            if (BuildItemRenderer* cell = cellBelow(*child, id))
                return cell;
    return nullptr;
}

} // namespace

void PopupBuildWindow::onConstructComplete() {
    closeButton();
    button("BtnBackShop", [this] { onBackCallback(); });
    setText("tfStoreTitle", _set.title());
    initList(rowsOf<BuildItemRenderer>(),
             {"PnaelCoinsPopup", "tfTitle", "BackElement", "ContainerButton2", "ContainerButton3"});
    _list->on(UIControlEvent::SCROLL_START, this, [this] { emit(LOAD_COMPLETE); });
    showBuildings();

    const std::function<void()> onLoaded = [this] {
        // Set before the event, as the cells ask for the pictures while they handle it.
        _hasPictures = true;
        emit(LOAD_COMPLETE);
    };
    _assetsCraft = TesselAssets::loadNewAssets(Buildings::iconPacks(), onLoaded, this);
    DialogOf::onConstructComplete();
}

void PopupBuildWindow::onDispose() {
    if (_assetsCraft)
        std::exchange(_assetsCraft, nullptr)->purge();
}

BuildItemRenderer* PopupBuildWindow::getBuildItem(int id) {
    return cellBelow(*this, id);
}

void PopupBuildWindow::showBuildings() {
    std::vector<SetRow> rows;
    bool isPrevBuilded = true;
    for (const SetItemData& item : _set.items) {
        rows.push_back({item, isPrevBuilded, this});
        // Once one building is missing, all after it are closed: for built, unbuilt, unbuilt the
        // rows get true, true, false, so only the second can be built.
        isPrevBuilded = isPrevBuilded && item.isBuilded();
    }
    showItems(rows);
}

void PopupBuildWindow::build(const std::string& itemId, Callback<> onFailed) {
    const auto onBuilt = [this] {
        // The rows are renewed before the tutorial hears of the building, so its next step meets
        // the new cells.
        rebuildItems();
        if (tutorialState().isMapTutorial)
            displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_BUILD_CLICK));
    };
    // Dereferenced unchecked: the id must be in the catalogue, which canBuild has made sure of for
    // a cell's click.
    const CraftItemData& building = *ShopListItems::getCraftItem(itemId);
    if (!player().canBuy(building.getPrice()))
        return detourForCoins(building.getPrice());
    // The game server takes orders only from players on Facebook.
    if (OxaSocApi::isFb())
        Connection::buildItem(Value::object({{"craft_item_id", itemId}}), onBuilt, this, [onFailed] { onFailed(); });
    else
        Connection::buyCraftItemForSeeds(
            building, 1, onBuilt, KeltoStat::PAY_FROM_ACTION, [onFailed] { onFailed(); }, this);
}

void PopupBuildWindow::rebuildItems() {
    // Read before the rows are replaced, because new data puts the list back on its first page.
    const int page = _list->pageIndex();
    showBuildings();
    turnToPage(page);
    // The pictures may have been loaded long ago, so the new cells are told again.
    emit(LOAD_COMPLETE);
}

void PopupBuildWindow::onBackCallback() {
    DialogManager::showDialog(Dialogs::PopupCraftWindow({.sets = {data().set}}));
    hide();
}

} // namespace game
