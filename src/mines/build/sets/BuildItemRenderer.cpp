/*
 * Shows one building of a set in a list cell. showItem refills the cell from its row: needs,
 * hints, button and, as soon as the window has its pictures, the icon. The cell never orders
 * anything itself: a click goes to the window's build(), which rebuilds the rows on success and
 * calls back here on failure.
 */
#include "mines/build/sets/BuildItemRenderer.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "mines/build/sets/PopupBuildWindow.h"
#include "mines/home/Buildings.h"
#include "mines/home/PictureHolder.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/hint/HintMarker.h"

#include <algorithm>

namespace game {
namespace {

constexpr double SLOT_GAP = 14;
constexpr double RESOURCE_MARGIN = 16;
constexpr double RESOURCE_TOP = 18;
constexpr double LACKING_ALPHA = 0.5;
constexpr double HINT_SIZE = 25;

// An exact match is enough: a need of 3 is met by 3 in stock. The same test dims the pictures and
// decides whether the building can be built.
bool isInStock(const Value& need) {
    return need["count"].toInt() <= UserCraftItems::getCountById(need["id"]);
}

/// Where to look for it.
std::string hintOf(const CraftItemData& resource) {
    const std::string& name = resource.name();
    // Two resources have texts under another name than the catalogue's: seagrass is looked up as
    // craftItem_pearl_name.
    const std::string called = name == "seagrass" ? "pearl" : name == "berries" ? "wildberries" : name;
    // What is there from the beginning lies in the first location.
    const int location = LocationList::checkLocationLevel(std::max(resource.level(), 1));
    return LangManager::get("hint_resource_need", LangManager::get(concat("craftItem_", called, "_name")),
                            LangManager::get(concat("location_", location, "_name")));
}

} // namespace

BuildItemRenderer::BuildItemRenderer()
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, "ItemBuildSet", &TesselAssets::instance().getAssets()) {}

void BuildItemRenderer::onConstructComplete() {
    _button = UIControlsFactory::createLabelStatesButton(&sprite("Btn1Green3"), [this] { onBuildClick(); });
    _button->showTopElement("txt", false);
}

void BuildItemRenderer::showItem() {
    // The markers belong to the item shown before, and would pile up over the new one if they were
    // not removed first.
    for (DisplayObject* hint : std::exchange(_hints, {}))
        hint->dispose();
    _id = Value(data().item.id).toInt();
    setName(concat("Item", _id));
    // Null for an id that the catalogue lacks; the cell then goes without needs, hint and icon,
    // and canBuild refuses it.
    const CraftItemData* building = ShopListItems::getCraftItem(data().item.id);
    const bool hasNeeds = building && !data().item.isBuilded();
    showNode("PanelResources", hasNeeds);
    if (hasNeeds)
        showNeeds(*building);
    if (building)
        addHint(node("ContainerImage"), Buildings::titleOf(building->name()), HINT_SIZE);
    showButton();

    // addIcon gives up quietly while the pictures are missing, so the cell listens for the
    // window's event and also tries at once, in case they are already there.
    data().window->on(PopupBuildWindow::LOAD_COMPLETE, this, &BuildItemRenderer::addIcon);
    addIcon();
}

void BuildItemRenderer::addIcon() {
    const AssetManagerZip* icons = data().window->assetsCraft();
    const CraftItemData* building = ShopListItems::getCraftItem(data().item.id);
    if (!icons || !building)
        return;
    const Ref<Texture> texture = Buildings::nextState(*icons, building->name(), UserCraftItems::getCountById(_id));
    if (!texture)
        return Log::e("[BuildItemRenderer]::addIcon - No icon texture!");
    // A finished building shows no resource panel, and its picture gets a drop of 24 instead of 4.
    PictureHolder(sprite("ContainerImage")).show(texture, {.margin = 6, .drop = data().item.isBuilded() ? 24. : 4.});
}

// What it takes

void BuildItemRenderer::showNeeds(const CraftItemData& building) {
    const Value& needs = building.need();
    // Needs beyond the third are not shown, yet canBuild still checks them all.
    const int count = std::min<int>(needs.size(), SLOTS);
    arrangeSlots(count);
    // Slots count from 1, as in the node names, and needs from 0.
    for (int slot = 1; slot <= count; ++slot)
        showNeed(slot, needs[slot - 1]);
}

void BuildItemRenderer::arrangeSlots(int count) {
    DisplayObject& plus = node("PanelResources.IconPlus");
    plus.setVisible(count >= 2);
    showNode("PanelResources.IconPlus2", count >= 3);
    for (int slot = 1; slot <= SLOTS; ++slot) {
        inPanel("ContainerIconCraft", slot).setVisible(slot <= count);
        inPanel("tfCount", slot).setVisible(slot <= count);
    }
    if (count == SLOTS)
        return;

    const double width = inPanel("ContainerIconCraft", 1).width();
    // Centres the slots without counting a gap after the last: with a panel 300 wide, slots of 60
    // and two needs, the row takes 2 × 74 − 14 = 134, so left is 83 and the slots stand at 83 and
    // 157.
    const double left = (node("PanelResources.BackElement").width() - (count * (width + SLOT_GAP) - SLOT_GAP)) / 2;
    for (int slot = 1; slot <= count; ++slot) {
        const double x = left + (slot - 1) * (width + SLOT_GAP);
        inPanel("ContainerIconCraft", slot).setX(x);
        // Keeps the right edge of the amount on the right edge of its slot.
        inPanel("tfCount", slot).setX(x + width - inPanel("tfCount", slot).width());
    }
    plus.setX(left + width - SLOT_GAP);
}

void BuildItemRenderer::showNeed(int slot, const Value& need) {
    setText(concat("PanelResources.tfCount", slot), concat("x", need["count"].toInt()));
    const CraftItemData* resource = ShopListItems::getCraftItem(need["id"]);
    const Ref<Texture> icon = resource ? resource->iconTexture() : nullptr;
    // The amount above is already written and stays; only the hint and the picture are left out.
    // An icon also proves that the resource exists, which the dereference below relies on.
    if (!icon)
        return;
    Sprite& place = *inPanel("ContainerIconCraft", slot).asSprite();
    addHint(place, hintOf(*resource), HINT_SIZE);
    const PictureHolder holder(place);
    // The margin is taken off the height before scaling: a room of 96 leaves 80, so an icon 160
    // high is drawn at 0.5.
    Image& picture = holder.showScaled(icon, (holder.room().height - RESOURCE_MARGIN) / icon->height());
    picture.setY(RESOURCE_TOP);
    picture.setAlpha(isInStock(need) ? 1 : LACKING_ALPHA);
}

// The marker is a child of the cell, not of the node that it covers, hence the bounds in the
// cell's coordinates. They are measured once, so the slots must be arranged before their hints are
// added, as showNeeds does.
void BuildItemRenderer::addHint(const DisplayObject& over, std::string text, double size) {
    const Rect area = over.boundsIn(this);
    const auto marker = make<HintMarker>(area.width, area.height, WHITE, 0);
    marker->setPosition(area.x, area.y);
    marker->setHint(std::move(text));
    marker->setHintSize(size);
    add(_hints.emplace_back(marker));
}

DisplayObject& BuildItemRenderer::inPanel(std::string_view name, int slot) {
    return node(concat("PanelResources.", name, slot));
}

// Building it

bool BuildItemRenderer::canBuild() const {
    // Worked out afresh at each call, so a click goes by the present stock and not by what the
    // button showed. A building without needs passes the last test; the price is left to the
    // window.
    const CraftItemData* building = ShopListItems::getCraftItem(data().item.id);
    return building && !data().item.isBuilded() && data().isPrevBuilded &&
           std::ranges::all_of(building->need().items(), isInStock);
}

void BuildItemRenderer::showButton() {
    const bool isBuilded = data().item.isBuilded();
    _button->showTopElement("IconCraft", !isBuilded);
    _button->showTopElement("IconCheckCraft", isBuilded);
    // A finished building keeps its button enabled, to carry the check mark, but the touch is
    // taken from it below.
    _button->setEnabled(isBuilded || canBuild());
    if (isBuilded)
        _button->setTouch(false);
}

void BuildItemRenderer::onBuildClick() {
    if (!canBuild())
        return;
    // Switched off before the order, so that a second press cannot repeat it; if the order fails,
    // showButton decides its state again.
    _button->setEnabled(false);
    data().window->build(data().item.id, {[this] { showButton(); }, this});
}

} // namespace game
