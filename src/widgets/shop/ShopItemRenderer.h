#pragma once

#include "player/catalog/Booster.h"
#include "player/catalog/CraftItemData.h"
#include "ui/controls/Button.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

class HintMarker;

/// What a row of a shop sells: one of the two.
struct ShopItem {
    Ref<Booster> booster;
    Ref<CraftItemData> craftItem;
};

/// A row of the booster shop and of the craft window. It follows what the player owns, the sales and the clock by
/// itself. Its two requests bubble up to the dialog, with the ShopItem as their data.
class ShopItemRenderer : public ItemRenderer<ShopItem, GUIPart> {
public:
    static constexpr const char* ON_ITEM_BUY = "itemBuy";
    static constexpr const char* ON_ITEM_INFO = "itemInfo";
    static constexpr int CRAFT_ITEM_COUNT = 3; ///< units in one purchase

    /// How long a timed item lasts: "30 days", "2 hours".
    static std::string durationOf(const Booster& booster);

    ShopItemRenderer();
    ~ShopItemRenderer() override;
    void dispose() override;

    void enablePurchaseButton() { _buy->setEnabled(true); }   ///< nothing here calls it
    void disablePurchaseButton() { _buy->setEnabled(false); } ///< nothing here calls it

private:
    void onConstructComplete() override;
    void showItem() override;
    void onBuyClick();
    void request(const char* type);

    // A booster.
    void showBooster(const Booster& booster);
    void showTime(const Booster& booster);
    void followChanges();
    void showCheck();

    void showCraftItem(const CraftItemData& item);

    // Either.
    void clear();
    void showOwned(int count);
    void showPrice(int price);
    void showIcon(const Ref<Texture>& texture);
    void lock(int level);

    Ref<Button> _buy;
    Sprite* _counter = nullptr;
    Ref<Image> _icon;
    Ref<DisplayObject> _check;
    Ref<HintMarker> _hintMarker;
    Ref<Object> _watch; ///< owns the listeners and the countdown of what is shown now
    int _shownPrice = 0;
};

} // namespace game
