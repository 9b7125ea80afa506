#pragma once

#include "player/catalog/CraftItemData.h"
#include "ui/controls/Button.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

/// A row that sells a craft item, and shows how many of it the player has.
class CraftItemRenderer final : public ItemRenderer<Ref<CraftItemData>, GUIPart> {
public:
    /// It bubbles up to the craft window, with the item.
    static constexpr const char* ON_CRAFT_ITEM_BUY = "onCraftItemBuy";

    CraftItemRenderer();

private:
    void onConstructComplete() override;
    void showItem() override;

    Ref<Button> _buy;
};

} // namespace game
