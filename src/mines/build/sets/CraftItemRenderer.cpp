/*
 * Shows one craft item for sale: picture, name, price, and a badge with the number owned. A press
 * buys nothing here, but sends the item up in a bubbling event, for a parent to act on.
 */
#include "mines/build/sets/CraftItemRenderer.h"

#include "assets/TesselAssets.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "mines/home/PictureHolder.h"
#include "player/model/UserCraftItems.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

CraftItemRenderer::CraftItemRenderer()
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, TesselBaseDialog::oriented("ItemIngredient"),
                   &TesselAssets::instance().getAssets()) {}

void CraftItemRenderer::onConstructComplete() {
    if (DisplayObject* info = findNode("BtnBoosterInfo"))
        info->setVisible(false);
    node("tfCount").setTouchable(false);
    _buy = UIControlsFactory::createLabelStatesButton(&sprite(TesselBaseDialog::oriented("Btn1Green4")), [this] {
        SoundManager::playSound(MSound::CLICK);
        // The button is made before the cell has an item; until then a press only clicks.
        if (data())
            dispatch(Event(ON_CRAFT_ITEM_BUY, true, false, data()));
    });
    _buy->setText("0");
}

void CraftItemRenderer::showItem() {
    const CraftItemData& item = *data();
    const std::string badge = TesselBaseDialog::oriented("CounterShopItem");
    const int owned = UserCraftItems::getCountById(item.id());
    // Two fields are called tfCount: the badge's tells what the player owns, and the cell's own
    // gives the item's count, such as x5, or nothing at 0.
    showNode(badge, owned > 0);
    setText(badge + ".tfCount", std::to_string(owned));
    setText("tfCount", item.getCount() > 0 ? concat("x", item.getCount()) : "");
    setToken("tfName", concat("craftItem_", item.name(), "_name"));
    _buy->setText(std::to_string(item.getPrice()));
    _buy->updateHintData(LangManager::get("buy_btn"));

    const PictureHolder holder(sprite("ContainerImage"));
    // Cleared even if no new icon follows, or the cell would keep the picture of its previous
    // item.
    holder.clear();
    if (const Ref<Texture> icon = item.iconTexture())
        holder.show(icon, {.maxScale = 1});
}

} // namespace game
