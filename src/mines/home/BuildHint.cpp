#include "mines/home/BuildHint.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/PictureHolder.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"

namespace game {
namespace {

constexpr double PICTURE_DROP = 15;
constexpr double SHORT_BACKGROUND = 0.75; ///< without the resources

} // namespace

BuildHint::BuildHint() : GUIPart(TesselAtlas::COMMON_ATLAS_NAME, "BuildHint", &TesselAssets::instance().getAssets()) {}

void BuildHint::clear() {
    PictureHolder(sprite("ContainerImage")).clear();
    for (int slot = 1; slot <= SLOTS; ++slot)
        PictureHolder(*inPanel("ContainerIconCraft", slot).asSprite()).clear();
    setText("tfName", "");
    setText("tfDescr", "");
}

void BuildHint::update(const std::string& building, int state, const Value& needs, bool hideResources) {
    clear();
    showPicture(building, state);
    setText("tfName", Buildings::titleOf(building));
    setText("tfDescr", Buildings::effectOf(Buildings::entryOf(building)));
    showNode("PanelResources", !hideResources);
    node("BuildHintBg").setScaleY(hideResources ? SHORT_BACKGROUND : 1);
    if (!hideResources)
        showNeeds(needs);
}

void BuildHint::showPicture(const std::string& building, int state) {
    const AssetManagerZip* icons = HomeLocation::iconAssets();
    if (const Ref<Texture> texture = icons ? Buildings::nextState(*icons, building, state) : nullptr)
        PictureHolder(sprite("ContainerImage")).show(texture, {.drop = PICTURE_DROP});
    else
        Log::e(concat("[BuildHint] No craft texture for ", building));
}

void BuildHint::showNeeds(const Value& needs) {
    constexpr double SLOT_GAP = 14;
    const int count = std::min<int>(needs.size(), SLOTS);
    const DisplayObject& panel = node("PanelResources");
    const double pitch = inPanel("ContainerIconCraft", 1).width() + SLOT_GAP;
    const double left = panel.x() + (panel.width() - (count * pitch - SLOT_GAP)) / 2;
    for (int slot = 1; slot <= SLOTS; ++slot) {
        for (const char* part : {"ContainerIconCraft", "tfCount", "IconCheck"})
            inPanel(part, slot).setVisible(slot <= count);
        if (slot <= count)
            showNeed(slot, needs[slot - 1], left + (slot - 1) * pitch);
    }
}

void BuildHint::showNeed(int slot, const Value& need, double x) {
    Sprite& holder = *inPanel("ContainerIconCraft", slot).asSprite();
    holder.setX(x);
    const CraftItemData* resource = ShopListItems::getCraftItem(need["id"]);
    if (const Ref<Texture> icon = resource ? resource->iconTexture() : nullptr)
        PictureHolder(holder).show(icon);

    const int owned = UserCraftItems::getCountById(need["id"]), needed = need["count"].toInt();
    TextField& count = field(concat("PanelResources.tfCount", slot));
    DisplayObject& tick = inPanel("IconCheck", slot);
    count.setText(concat(owned, "/", needed));
    count.setVisible(owned < needed);
    tick.setVisible(owned >= needed);
    count.setX(x + holder.width() - count.width());
    tick.setX(x + holder.width() - tick.width());
}

DisplayObject& BuildHint::inPanel(std::string_view name, int slot) {
    return node(concat("PanelResources.", name, slot));
}

} // namespace game
