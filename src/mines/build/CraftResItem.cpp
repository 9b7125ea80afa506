#include "mines/build/CraftResItem.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/input/TouchEvent.h"
#include "mines/build/BuildCraftController.h"
#include "mines/home/PictureHolder.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/view/GUIHelper.h"
#include "widgets/map/FirstMapFace.h"

#include <algorithm>

namespace game {
namespace {

/// The first on the map whose wheel has the resource.
const MineData* mineOf(const FirstMapFace& map, int resource) {
    for (const MineData* mine : CraftResources::getMines())
        if (map.getMineByID(mine->id) && std::ranges::count(mine->resources, resource, &ResourceItemData::id) > 0)
            return mine;
    return nullptr;
}

} // namespace

CraftResItem::CraftResItem(TesselBaseDialog& dialog, Cell cell, const Value& need, std::string buildingId)
    : _dialog(dialog), _cell(std::move(cell)), _resource(ShopListItems::getCraftItem(need["id"])),
      _need(need["count"].toInt()), _buildingId(std::move(buildingId)) {}

void CraftResItem::made() {
    _holder = GUIHelper::getChildByPath<Sprite>("ContainerItem", _cell.node);
    const Ref<Texture> icon = _resource && _holder ? _resource->iconTexture() : nullptr;
    _cell.buy->setVisible(false);
    _cell.zoom->setVisible(bool(icon));
    GUIHelper::hideChildByPath("IconCheck", _cell.node);
    GUIHelper::setText("", "tfCountItem", _cell.node);
    if (!icon)
        return;

    PictureHolder(*_holder).show(icon, {.maxScale = 1}).setName("Resources");
    _holder->on(TouchEvent::TOUCH, this, &CraftResItem::onHolderTouch);
    _cell.buy->clickCallback = [this] { buy(); };
    _cell.zoom->clickCallback = [this] {
        if (!_isBuying)
            goToMine();
    };
    GLOBAL_DISPATCHER().on(UserCraftItems::UDATE_CRAFT_ITEMS, this, &CraftResItem::update);
    update();
}

void CraftResItem::dispose() {
    _cell.buy->clickCallback = {};
    _cell.zoom->clickCallback = {};
    if (_holder)
        PictureHolder(*std::exchange(_holder, nullptr)).clear();
    Dispatcher::dispose();
}

int CraftResItem::missing() const {
    return _need - UserCraftItems::getCountById(_resource->id());
}

void CraftResItem::update() {
    const bool isShort = missing() > 0;
    _isReady |= !isShort;
    GUIHelper::setText(isShort ? concat(std::max(_need - missing(), 0), "/", _need) : "", "tfCountItem", _cell.node);
    GUIHelper::toggleChildByPath(!isShort, "IconCheck", _cell.node);
    _cell.buy->setVisible(isShort && !tutorialState().onScreen);
    if (isShort) {
        _cell.buy->setText("txt", std::to_string(std::int64_t{_resource->getPrice()} * missing()));
        _cell.buy->updateHintData(LangManager::get("buy_more_btn"));
    }
}

void CraftResItem::buy() {
    if (std::exchange(_isBuying, true))
        return;
    SoundManager::playSound(MSound::CLICK);
    const auto onBought = [this] {
        _isBuying = false;
        update();
        emit(ON_RES_BUY);
    };
    const BuildCraftController::Order order{.onBought = {onBought, this},
                                            .onFailed = {[this] { _isBuying = false; }, this},
                                            .wayBack = Dialogs::PopupBuildMobile({.building = _buildingId})};
    if (!BuildCraftController::buyItem(*_resource, missing(), order))
        _dialog.hide();
}

void CraftResItem::onHolderTouch(TouchEvent& event) {
    if (event.touch(_holder, TouchPhase::Began))
        goToMine();
}

void CraftResItem::goToMine() {
    FirstMapFace* map = FirstMapFace::current();
    const MineData* mine = map ? mineOf(*map, Value(_resource->id()).toInt()) : nullptr;
    if (!mine)
        return;
    _dialog.hide();
    if (!tutorialState().isMapTutorial)
        map->mapGoToMine(mine->id);
}

} // namespace game
