/*
 * Follows the carousel: each entry that it reports goes to showDetails, which wipes the last
 * building's details and shows a lock, a done mark or the resource cells. A row that has sold its
 * resource reports back, and once no shown row lacks anything the build button appears with its
 * price. Pressing the button only marks a request and hides the dialog; onHideComplete sends the
 * order. The building in view is kept in _entry, and its id in the dialog's data, from which the
 * carousel takes its starting place.
 */
#include "mines/build/PopupBuildMobile.h"

#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "mines/build/BuildCraftController.h"
#include "mines/home/Buildings.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/controls/UIControlsFactory.h"

#include <algorithm>

namespace game {
namespace {

constexpr double MAX_PICTURE_SCALE = 1.2;
constexpr double CELL_PITCH = 1.1; ///< of a cell's width

std::string inWindow(std::string_view path) {
    return concat("ElementsBuild.", path);
}

} // namespace

PopupBuildMobile::PopupBuildMobile() : DialogOf({.pack = "PopupBuildRateApp", .node = oriented("PopupBuild")}) {}

void PopupBuildMobile::onData() {
    if (!hasData())
        Log::e("[PopupBuildMobile]::setData - params: null");
}

void PopupBuildMobile::onConstructComplete() {
    const Ref<Button> close = closeButton(inWindow("BtnCloseViolet"));
    _build = labelButton(
        inWindow("BtnBuild"), "", [this] { onBuildClick(); }, Click::Silent);
    // Node names count from 1 and _cells from 0, so CraftItem_1 becomes _cells[0]. The cells and
    // their buttons are made once here, and the rows of each building in turn borrow them.
    for (int number = 1; number <= RESOURCE_CELLS; ++number) {
        const std::string cell = inWindow(concat("CraftItem_", number));
        _cells.push_back({&sprite(cell), UIControlsFactory::createLabelStatesButton(&sprite(cell + ".BtnBuy")),
                          UIControlsFactory::createLabelStatesButton(&sprite(cell + ".IconZoom"))});
    }
    setToken(inWindow("tfBuildDone"), "builded");
    clearDetails();

    // The carousel's callback ends in clearDetails and showNeeds, which use _build and _cells, so
    // both must exist before the carousel does.
    _carousel = make<BuildCarousel>(sprite(oriented("PanelScrollBuild") + ".PanelBuild"),
                                    [this](const Value& entry) { showDetails(entry); });
    _carousel->jumpTo(data().building);

    // The way out is taken away together with its background; onClose refuses as well while the
    // tutorial is on screen.
    if (tutorialState().isRunning || tutorialState().onScreen) {
        close->setVisible(false);
        showNode(inWindow("BgBtnClose"), false);
    }
    DialogOf::onConstructComplete();
}

void PopupBuildMobile::onShowComplete() {
    DialogOf::onShowComplete();
    displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_POPUP_BUILD_READY));
}

// The current building

void PopupBuildMobile::clearDetails() {
    // The list is emptied before the first row is disposed of, while the temporary keeps the rows
    // alive until the loop ends. onDispose does the same.
    for (CraftResItem* row : std::exchange(_rows, {}))
        row->dispose();
    for (const CraftResItem::Cell& cell : _cells)
        cell.node->setVisible(false);
    for (const char* name : {"IconDone", "tfBuildDone", "tfBuildName", "tfBuildInfo", "BuildLockInfo", "IconLock"})
        showNode(inWindow(name), false);
    _build->setVisible(false);
}

void PopupBuildMobile::showDetails(const Value& entry) {
    const auto show = [this](std::initializer_list<const char*> names) {
        for (const char* name : names)
            showNode(inWindow(name));
    };
    _entry = entry;
    data().building = entry["id"].toText();
    // Everything optional is hidden first, so the branches below only have to switch on what this
    // building needs.
    clearDetails();
    BuildMobItemRenderer::showPicture(sprite(inWindow("ContainerBuildImage")), entry, MAX_PICTURE_SCALE);
    setText(inWindow("tfBuildName"), Buildings::titleOf(entry["name"].toText()));
    setText(inWindow("tfBuildInfo"), Buildings::effectOf(entry));

    // The name and effect are already filled in for a locked building, but stay hidden behind the
    // lock and the level that it asks for.
    if (!Buildings::isOpen(entry)) {
        setToken(inWindow("BuildLockInfo.tfLocked"), "disabled_need_level", entry["level"].toInt());
        return show({"BuildLockInfo", "IconLock"});
    }
    show({"tfBuildName", "tfBuildInfo"});
    Buildings::isBuilt(entry) ? show({"IconDone", "tfBuildDone"}) : showNeeds();
}

/// Of more needs than there are cells, those come first that are not met; the others follow as these are bought.
void PopupBuildMobile::showNeeds() {
    const auto all = _entry["need"].items();
    std::vector<Value> needs(all.begin(), all.end());
    // With five needs of which the second and fifth are unmet, the order becomes 2, 5, 1, 3, 4,
    // and the cells get 2, 5 and 1. The partition is stable, so each group keeps its own order.
    if (std::ssize(needs) > RESOURCE_CELLS) {
        std::stable_partition(needs.begin(), needs.end(), [](const Value& need) {
            return UserCraftItems::getCountById(need["id"]) < need["count"].toInt();
        });
        needs.resize(RESOURCE_CELLS);
    }

    const DisplayObject& area = node(inWindow("ContainerItems"));
    const double pitch = _cells.front().node->width() * CELL_PITCH;
    // Centres the row in its area: cells 100 wide give a pitch of 110, so two of them in an area
    // 400 wide at x = 0 start at (400 − 220) / 2 = 90 and stand at 90 and 200.
    const double left = area.x() + (area.width() - pitch * std::ssize(needs)) / 2;
    for (int index = 0; index < std::ssize(needs); ++index) {
        const auto row = make<CraftResItem>(*this, _cells[index], needs[index], _entry["id"].toText());
        // When some needs had no cell, a purchase may let a hidden one in, so the whole choice is
        // made again with new rows. Otherwise the rows stay, and only the button is reconsidered.
        row->on(CraftResItem::ON_RES_BUY, this,
                [this] { _entry["need"].size() > RESOURCE_CELLS ? showDetails(_entry) : offerBuildWhenReady(); });
        _rows.push_back(row);
        _cells[index].node->setX(left + pitch * index);
        _cells[index].node->setVisible(true);
    }
    offerBuildWhenReady();
}

void PopupBuildMobile::offerBuildWhenReady() {
    // Without needs there are no rows, all_of holds, and the button appears at once. Unmet needs
    // get the cells first, so when there are too many needs, three met rows leave no unmet one out
    // of sight.
    if (!std::ranges::all_of(_rows, [](const auto& row) { return row->readyResourse(); }))
        return;
    _build->setText("txt", price() > 0 ? std::to_string(price()) : "");
    _build->showTopElement("Free", price() == 0);
    _build->showTopElement("Paid", price() > 0);
    _build->setVisible(true);
}

// Gives 0 for a free building and also for one that the catalogue does not know; the button shows
// its "Free" element for both.
int PopupBuildMobile::price() const {
    const CraftItemData* record = ShopListItems::getCraftItem(_entry["id"]);
    return record ? record->getPrice() : 0;
}

// Closing

void PopupBuildMobile::onClose() {
    if (tutorialState().onScreen)
        return;
    playClick();
    DialogOf::onClose();
}

void PopupBuildMobile::onBuildClick() {
    // While the list moves, the choice may still change, so a press is dropped rather than taken
    // for the building just passing.
    if (_carousel->isScrolling() || !dialogActive)
        return;
    if (!player().canBuy(price()))
        return detourForCoins(price());
    // Switched off before hiding, so that a second press during the closing does nothing.
    _build->setEnabled(false);
    _isBuildRequested = true;
    hide();
}

void PopupBuildMobile::onHideComplete() {
    // The exchange resets the flag, so one press sends one order; a closing by any other way finds
    // it false and buys nothing.
    if (std::exchange(_isBuildRequested, false))
        BuildCraftController::buyBuilding(_entry);
    if (tutorialState().onScreen)
        displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_GO_TO_MINE));
    DialogOf::onHideComplete();
}

void PopupBuildMobile::onDispose() {
    for (CraftResItem* row : std::exchange(_rows, {}))
        row->dispose();
    discard(_carousel);
    _cells.clear();
}

} // namespace game
