#pragma once

#include "player/catalog/Booster.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/effects/BoosterDiscoveryEffect.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Explains one booster or amulet, and sells it.
class PopupBuyBooster : public DialogOf<BuyBoosterData, KitDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupBuyBooster]";

    PopupBuyBooster();

private:
    void onData() override;
    void onConstructComplete() override;
    void showIcon(const Ref<Texture>& texture);
    void onShowComplete() override;
    void buy();
    void onHide() override;
    void onDispose() override;

    Ref<Booster> _item;
    Ref<BoosterDiscoveryEffect> _effect;
};

} // namespace game
